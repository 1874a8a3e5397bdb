import { Component, output } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { chevronBackOutline } from 'ionicons/icons';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';

addIcons({ chevronBackOutline });

/** What the four screens of the discount-list mock-up have at their top. The search bar finds nothing yet. */
@Component({
  selector: 'vendaro-mock-up-header',
  imports: [IonBackButton, IonButtons, IonHeader, SearchBarComponent, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          <ion-back-button text="" icon="chevron-back-outline" aria-label="Voltar" defaultHref="/" />
        </ion-buttons>
        <vendaro-search-bar cancellable placeholder="Buscar por marca" />
        <ion-buttons slot="end">
          <button type="button" class="v-icon-btn" aria-label="Filtrar" (click)="filter.emit()">
            <img src="assets/imgs/icons/filterListBrand.png" alt="" width="24" height="24" />
          </button>
        </ion-buttons>
      </ion-toolbar>
    </ion-header>
  `,
})
export class MockUpHeaderComponent {
  readonly filter = output();
}
