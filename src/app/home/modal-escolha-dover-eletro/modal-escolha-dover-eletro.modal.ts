import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { KeyboardService } from '../../device/keyboard.service';
import type { Address } from '../../location/location.model';
import { MarketListComponent } from '../../markets/market-list/market-list.component';
import { SearchService } from '../../markets/search.service';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';

/** A partner of the programme chooses the store in which he sells. */
@Component({
  selector: 'app-modal-escolha-dover-eletro',
  imports: [
    BackArrowComponent,
    IonContent,
    IonHeader,
    SearchBarComponent,
    IonTitle,
    IonToolbar,
    MarketListComponent,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <app-back-arrow slot="start" (click)="close()" />
        <ion-title role="heading" aria-level="1">Escolha uma loja</ion-title>
      </ion-toolbar>
      <ion-toolbar>
        <vendaro-search-bar
          placeholder="Digite o nome da loja"
          (searched)="searchProduct($event)"
          (cleared)="searchProduct('')"
        />
      </ion-toolbar>
    </ion-header>
    <ion-content class="v-on-ground">
      <div class="v-page">
        <search-market-list
          [modalC2C]="true"
          [isModalDover]="true"
          [scrollCategory]="false"
          [notListMarket]="notListMarket()"
          (closeModalDover)="close()"
        />
      </div>
    </ion-content>
  `,
})
export class ModalEscolhaDoverEletroModal {
  /** The partner's principal address. Nothing reads it. */
  readonly addressC2C = input<Address>();
  readonly notListMarket = input(false);

  constructor(
    private readonly modalController: ModalController,
    private readonly searchService: SearchService,
    private readonly keyboard: KeyboardService,
  ) {}

  static open(
    modals: ModalController,
    componentProps: { addressC2C?: Address; notListMarket: boolean },
  ): Promise<undefined> {
    return openModal(modals, {
      component: ModalEscolhaDoverEletroModal,
      componentProps,
      cssClass: 'dover-escolher-loja-vendedor-modal',
    });
  }

  protected searchProduct(text: string): void {
    this.keyboard.hide();
    this.searchService.performMarketSearch(text, false, true);
  }

  protected close(): Promise<boolean> {
    return this.modalController.dismiss();
  }
}
