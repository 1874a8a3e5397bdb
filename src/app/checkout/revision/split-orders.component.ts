import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { alertCircle, chevronForwardOutline, cubeOutline } from 'ionicons/icons';
import type { CartSplit } from '../../markets/market.model';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';

addIcons({ alertCircle, chevronForwardOutline, cubeOutline });

/** The orders that one cart becomes in a store which sends fresh goods apart. */
@Component({
  selector: 'app-split-orders',
  imports: [IonIcon, NumberToBRLPipe],
  template: `
    <div class="v-note is-amber">
      <ion-icon name="alert-circle" aria-hidden="true" />
      <p>
        <b>Sua entrega será realizada em 2 etapas!</b><br />
        Para garantir a <b>qualidade</b> dos seus produtos, separamos seu pedido em <b>2 entregas</b>,
        conforme a configuração abaixo:
      </p>
    </div>
    @for (order of split().orders; track $index) {
      <section class="v-card v-stack">
        <h2 class="fact"><ion-icon name="cube-outline" aria-hidden="true" />Entrega {{ $index + 1 }}</h2>
        <dl class="v-sum">
          @if (delivers()) {
            @let free = !+order.delivery_tax;
            <div [class.is-save]="free">
              <dt>Frete:</dt>
              <dd>{{ free ? 'Grátis' : 'R$ ' + (order.delivery_tax | numberToBRL) }}</dd>
            </div>
          }
          <div>
            <dt>Valor total:</dt>
            <dd>R$ {{ order.amount | numberToBRL }}</dd>
          </div>
        </dl>
        <button type="button" class="v-plain v-row" (click)="opened.emit(order.products)">
          <span class="v-grow"
            >Quantidade de itens <b>({{ order.products_count }})</b></span
          >
          @for (product of order.products.slice(0, 3); track $index) {
            @if (product.image) {
              <img [src]="product.image" alt="" width="28" height="28" />
            }
          }
          <ion-icon name="chevron-forward-outline" aria-hidden="true" />
        </button>
      </section>
    }
  `,
  styleUrl: '../step.scss',
  styles: `
    button {
      min-height: var(--v-touch);
      margin-block: calc(-1 * var(--v-2));
    }
    img {
      object-fit: contain;
    }
  `,
  host: { class: 'v-stack' },
})
export class SplitOrdersComponent {
  readonly split = input.required<CartSplit>();
  readonly delivers = input.required<boolean>();
  readonly opened = output<CartSplit['orders'][number]['products']>();
}
