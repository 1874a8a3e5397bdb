import { Component } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { LoadFailedComponent } from '../shell/widgets/load-failed.component';
import { StoreVisit } from './store-visit';

/** Stands in a page that was opened by its address until its store is read. */
@Component({
  selector: 'app-store-awaited',
  imports: [IonSkeletonText, LoadFailedComponent],
  template: `
    @if (visit.failed()) {
      <app-load-failed (retry)="visit.read()" />
    } @else {
      <ion-skeleton-text animated role="status" aria-label="Carregando" />
    }
  `,
  styles: `
    :host {
      display: block;
    }
    ion-skeleton-text {
      height: 128px;
      --border-radius: var(--v-r-card);
    }
  `,
  host: { class: 'v-page' },
})
export class StoreAwaitedComponent {
  constructor(protected readonly visit: StoreVisit) {}
}
