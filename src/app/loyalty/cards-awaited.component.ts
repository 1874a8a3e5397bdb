import { Component } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';

/** The shape of a grid of products that is being read. */
@Component({
  selector: 'app-cards-awaited',
  imports: [IonSkeletonText],
  template: `
    @for (card of [1, 2, 3, 4, 5, 6]; track card) {
      <div class="v-stack">
        <ion-skeleton-text animated class="v-tile" />
        <ion-skeleton-text animated class="words" />
      </div>
    }
  `,
  styles: '.v-tile { margin: 0 } .words { width: 90%; height: 4rem }',
  host: { class: 'v-products', role: 'status', 'aria-label': 'Carregando' },
})
export class CardsAwaitedComponent {}
