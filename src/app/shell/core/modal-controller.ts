import { EnvironmentInjector, Injectable, Injector } from '@angular/core';
import { AngularDelegate, type ModalOptions, OverlayBaseController } from '@ionic/angular/common';
import { modalController } from '@ionic/core/components';
import { maskFromRecorder } from '../../device/screen-recording.service';

/** Opens and closes modals. What draws them comes with the first one, since no first screen shows any. */
@Injectable({ providedIn: 'root' })
export class ModalController extends OverlayBaseController<ModalOptions, HTMLIonModalElement> {
  constructor(
    private readonly angularDelegate: AngularDelegate,
    private readonly environmentInjector: EnvironmentInjector,
    private readonly injector: Injector,
  ) {
    super(modalController);
  }

  override async create({ injector, ...options }: ModalOptions): Promise<HTMLIonModalElement> {
    const { defineCustomElement } = await import('@ionic/core/components/ion-modal.js');
    defineCustomElement();
    const delegate = this.angularDelegate.create(this.environmentInjector, this.injector, 'modal', injector);
    const attach = delegate.attachViewToDom.bind(delegate);
    delegate.attachViewToDom = (modal: HTMLElement, ...view) => {
      const attached = attach(modal, ...view);
      // Sheets show addresses, cards and customers. The recorder looks at once: a later mark would be too late.
      if (modal.lastElementChild) maskFromRecorder(modal.lastElementChild);
      return attached;
    };
    return super.create({ ...options, delegate });
  }

  /** Closes the topmost modal. False when none is open: it went with the page under it. */
  override dismiss(data?: unknown, role?: string, id?: string): Promise<boolean> {
    return super.dismiss(data, role, id).catch(() => false);
  }
}
