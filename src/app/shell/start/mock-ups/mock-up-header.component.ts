import { Component, output } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { chevronBackOutline, close } from 'ionicons/icons';

addIcons({ chevronBackOutline, close });

/** What the four screens of the discount-list mock-up have at their top. The search bar finds nothing yet. */
@Component({
  selector: 'vendaro-mock-up-header',
  imports: [IonBackButton, IonButtons, IonHeader, IonSearchbar, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          <ion-back-button text="" icon="chevron-back-outline" aria-label="Voltar" defaultHref="/" />
        </ion-buttons>
        <ion-searchbar
          placeholder="Buscar por marca"
          showCancelButton="focus"
          cancelButtonText="Cancelar"
          clearIcon="close"
        />
        <ion-buttons slot="end">
          <button type="button" class="v-icon-btn" aria-label="Filtrar" (click)="filter.emit()">
            <img src="assets/imgs/icons/filterListBrand.png" alt="" width="24" height="24" />
          </button>
        </ion-buttons>
      </ion-toolbar>
    </ion-header>
  `,
  styles: `
    ion-buttons,
    ion-searchbar {
      align-self: center;
    }

    ion-toolbar ion-searchbar.ios {
      margin-bottom: 0;
      padding-inline: 0;
    }
  `,
})
export class MockUpHeaderComponent {
  readonly filter = output();
}
