import { EnvironmentInjector, Injectable, Injector } from '@angular/core';
import { AngularDelegate, OverlayBaseController } from '@ionic/angular/common';
import { modalController, type ModalOptions } from '@ionic/core/components';
import { maskFromRecorder } from '../../device/screen-recording.service';

/**
 * Opens modals, through `openModal`. Each modal gets a controller of its own, whose `dismiss` closes that
 * modal and no other: a late answer, whose sheet the customer has closed, must not close the next sheet.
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
    // No first screen shows a modal, so the code that draws them comes with the first one.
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
      // Sheets show addresses, cards and customers, and the screen recorder looks at them as soon as they are there.
      if (modal.lastElementChild) maskFromRecorder(modal.lastElementChild);
      return attached;
    };
    return super.create({ ...options, delegate });
  }

  /** For a modal's own component: closes it with an answer. False when it is closed already. */
  override async dismiss(answer?: unknown): Promise<boolean> {
    return (await this.modal?.dismiss(answer)) ?? false;
  }
}
