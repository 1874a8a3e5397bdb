import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { calendarOutline, cartOutline, cubeOutline } from 'ionicons/icons';
import { BrandBlockComponent } from './brand-block.component';
import { MockUpHeaderComponent } from './mock-up-header.component';

addIcons({ calendarOutline, cartOutline, cubeOutline });

/** Mock-up: the products of one discount list. */
@Component({
  selector: 'vendaro-detail-list-suggestion',
  imports: [BrandBlockComponent, IonButton, IonContent, IonFooter, IonIcon, MockUpHeaderComponent],
  template: `
    <vendaro-mock-up-header />
    <ion-content>
      <div class="v-page v-stack">
        <vendaro-brand-block name="Lista do café da manhã" />
        <div class="v-note rules">
          <p><ion-icon name="cube-outline" aria-hidden="true" /> Quantidade mínima <b>10 und</b></p>
          <p><ion-icon name="calendar-outline" aria-hidden="true" /> Periodo de vigência <b>00/00/0000</b></p>
        </div>
        <p><b>3</b> itens encontrados</p>
        <div class="v-products">
          @for (product of products; track product) {
            <div class="v-prod">
              <div class="v-tile"></div>
              <div class="brand">Marca</div>
              <div class="name">{{ product }}</div>
              <div class="was"><s class="v-old">R$ 12,90</s></div>
              <div class="pay">
                <span class="v-price"><small>R$ </small>10,90</span><span class="v-unit">und</span>
              </div>
            </div>
          }
        </div>
      </div>
    </ion-content>
    <ion-footer class="v-dock">
      <div class="v-row">
        <ion-icon name="cart-outline" aria-hidden="true" />
        <p class="v-grow">De: <s>R$ 387,00</s><br />Por: <b>R$ 327,00</b></p>
        <ion-button>Comprar lista</ion-button>
      </div>
    </ion-footer>
  `,
  styleUrl: './mock-ups.scss',
})
export class DetailListSuggestionPage {
  protected readonly products = ['Café torrado', 'Leite integral', 'Biscoito de milho'];
}
