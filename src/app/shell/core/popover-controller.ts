import { EnvironmentInjector, Injectable, Injector } from '@angular/core';
import { AngularDelegate, OverlayBaseController } from '@ionic/angular/common';
import { popoverController, type PopoverOptions } from '@ionic/core/components';

/** Opens popovers. The code that draws them comes with the first one. */
@Injectable({ providedIn: 'root' })
export class PopoverController extends OverlayBaseController<PopoverOptions, HTMLIonPopoverElement> {
  constructor(
    private readonly angularDelegate: AngularDelegate,
    private readonly environmentInjector: EnvironmentInjector,
    private readonly injector: Injector,
  ) {
    super(popoverController);
  }

  override async create(options: PopoverOptions): Promise<HTMLIonPopoverElement> {
    const { defineCustomElement } = await import('@ionic/core/components/ion-popover.js');
    defineCustomElement();
    const delegate = this.angularDelegate.create(this.environmentInjector, this.injector, 'popover');
    return super.create({ ...options, delegate });
  }
}
