import { Component, signal } from '@angular/core';
import { isActive, Router } from '@angular/router';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { VersionService } from '../shell/core/version.service';
import { UpdateLayerComponent } from './force-update/update-layer.component';
import { StartUpService } from './start-up.service';
import { UnrecordedPagesDirective } from './unrecorded-pages.directive';

@Component({
  selector: 'app-root',
  imports: [IonApp, IonRouterOutlet, UnrecordedPagesDirective, UpdateLayerComponent],
  template: `
    <ion-app><ion-router-outlet /></ion-app>
    @if (outdated() && !isOnUpdatePage()) {
      @defer (on immediate) {
        <app-update-layer />
      }
    }
  `,
})
export class AppComponent {
  /** The servers no longer work with this version: a layer over its pages only leads to the update. */
  protected readonly outdated = signal(false);
  protected readonly isOnUpdatePage = isActive('/force-update', this.router);

  constructor(
    private readonly router: Router,
    startUp: StartUpService,
    versions: VersionService,
  ) {
    void startUp.run();
    void versions.needUpdateVersion().then((needed) => this.outdated.set(needed));
  }
}
