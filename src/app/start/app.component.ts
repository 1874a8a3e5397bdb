import { Component } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { StartUpService } from './start-up.service';
import { UnrecordedPagesDirective } from './unrecorded-pages.directive';

@Component({
  selector: 'app-root',
  imports: [IonApp, IonRouterOutlet, UnrecordedPagesDirective],
  template: '<ion-app><ion-router-outlet /></ion-app>',
})
export class AppComponent {
  constructor(startUp: StartUpService) {
    void startUp.run();
  }
}
