import { Component } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { MarketService } from '../../markets/market.service';

/** Keeps the store front's place: tells which store the customer is in. */
@Component({
  selector: 'orvo-market-detail',
  imports: [IonBackButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start"
          ><ion-back-button text="" aria-label="Voltar" defaultHref="/tabs/menu"
        /></ion-buttons>
        <ion-title>Loja</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <h1 class="v-page">{{ market()?.company_name }}</h1>
    </ion-content>
  `,
})
export class MarketDetailPage {
  protected readonly market = toSignal(this.marketService.marketChanged);

  constructor(private readonly marketService: MarketService) {}
}
