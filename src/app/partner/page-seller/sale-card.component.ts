/*
 * Shows one sale with an icon and a tone for its status. The status text is looked up in a fixed
 * map whose entries share three looks, and the result is recomputed when the sale changes.
 */
import { Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { checkmarkOutline, closeOutline, timeOutline } from 'ionicons/icons';
import { OrderDatePipe } from '../../orders/order-date.pipe';
import type { PartnerSale } from '../partner.model';
import { ReaisPipe } from '../reais.pipe';

// The looks below name their icons as text, which works only for icons registered here:
// `checkmarkOutline` becomes available as "checkmark-outline".
addIcons({ checkmarkOutline, closeOutline, timeOutline });

const done = { icon: 'checkmark-outline', tone: 'is-done' };
const off = { icon: 'close-outline', tone: 'is-off' };
const waiting = { icon: 'time-outline', tone: 'is-waiting' };

/** By the server's exact words. A status that isn't named here isn't shown. */
const marks = new Map([
  ['Pagamento confirmado', done],
  ['Entregue', done],
  ['Pagamento Expirado', off],
  ['Cancelado', off],
  ['Pagamento pendente', waiting],
  ['Pedido em análise', waiting],
  ['Pronto para coleta', waiting],
  ['Pronto para entrega', waiting],
  ['Pagamento finalizado', waiting],
]);

/** One of the partner's sales, and what he earns by it. */
@Component({
  selector: 'app-sale-card',
  imports: [IonIcon, OrderDatePipe, ReaisPipe],
  templateUrl: './sale-card.component.html',
  styleUrl: './sale-card.component.scss',
})
export class SaleCardComponent {
  readonly sale = input.required<PartnerSale>();

  /**
   * The match is exact: "Cancelado" gives the `off` look, while "cancelado" would give undefined.
   */
  protected readonly mark = computed(() => marks.get(this.sale().status_display));
}
