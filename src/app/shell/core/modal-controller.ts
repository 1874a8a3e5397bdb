import { EnvironmentInjector, Injectable, Injector } from '@angular/core';
import { AngularDelegate, OverlayBaseController } from '@ionic/angular/common';
import { modalController, type ModalOptions } from '@ionic/core/components';
import { maskFromRecorder } from '../../device/screen-recording.service';

/**
 * Opens modals, and closes the one that it was injected in: each modal gets a controller of its own. So an answer
 * that comes after its sheet was closed closes no other. What draws modals comes with the first one, since no first
 * screen shows any.
 */
@Injectable({ providedIn: 'root' })
export class ModalController extends OverlayBaseController<ModalOptions, HTMLIonModalElement> {
  private modal?: HTMLIonModalElement;

  constructor(
    private readonly angularDelegate: AngularDelegate,
    private readonly environmentInjector: EnvironmentInjector,
    private readonly injector: Injector,
  ) {
    super(modalController);
  }

  override async create(options: ModalOptions): Promise<HTMLIonModalElement> {
    const { defineCustomElement } = await import('@ionic/core/components/ion-modal.js');
    defineCustomElement();
    const own = new ModalController(this.angularDelegate, this.environmentInjector, this.injector);
    const injector = Injector.create({
      providers: [{ provide: ModalController, useValue: own }],
      parent: this.injector,
    });
    const delegate = this.angularDelegate.create(this.environmentInjector, injector, 'modal');
    const attach = delegate.attachViewToDom.bind(delegate);
    delegate.attachViewToDom = (modal: HTMLIonModalElement, ...view) => {
      own.modal = modal;
      const attached = attach(modal, ...view);
      // Sheets show addresses, cards and customers. The recorder looks at once: a later mark would be too late.
      if (modal.lastElementChild) maskFromRecorder(modal.lastElementChild);
      return attached;
    };
    return super.create({ ...options, delegate });
  }

  /** Closes the modal that shows the caller, with its answer. False when it is closed already. */
  override async dismiss(answer?: unknown): Promise<boolean> {
    return (await this.modal?.dismiss(answer)) ?? false;
  }
}
