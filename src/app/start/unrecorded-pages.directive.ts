import { Directive } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { maskFromRecorder } from '../device/screen-recording.service';
import type { PageLook } from '../shell/core/page-look';

/** Keeps the pages that their routes call personal from the recording service, before it has seen them. */
@Directive({ selector: 'ion-router-outlet' })
export class UnrecordedPagesDirective {
  constructor(outlet: IonRouterOutlet) {
    outlet.stackWillChange.subscribe(({ enteringView }) => {
      if ((outlet.activatedRouteData as PageLook).personal) maskFromRecorder(enteringView.element);
    });
  }
}
