import { Component, computed, input, linkedSignal } from '@angular/core';
import type { DeliveryType } from '../../cart/checkout-request.model';
import type { Address } from '../../location/location.model';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { AttentionComponent } from '../attention.component';
import type { ItemDelivery, PickupOption } from '../electronics.model';
import { OfferChoiceComponent } from '../offer-choice.component';
import { isOutOfRange, isSettled, offerFor, storeOffering } from '../offer-rules';
import { ProductRowComponent } from '../product-row.component';
import { LineOffers } from './line-offers';

/** One line of the cart. Each choice swaps it on the server at once. */
@Component({
  selector: 'app-product-item',
  imports: [AttentionComponent, NumberToBRLPipe, OfferChoiceComponent, ProductRowComponent],
  template: `
    @if (item(); as form) {
      <app-product-row [line]="form" />
      @if (form.total_discount) {
        <dl class="v-sum">
          <div class="is-save">
            <dt>Desconto</dt>
            <dd>- R$ {{ form.total_discount | numberToBRL }}</dd>
          </div>
        </dl>
      }
      <app-offer-choice
        [offers]="form"
        [address]="address()"
        [deliveryType]="shown().type"
        [chooseStore]="shown().store"
        [deliveryRefusal]="deliveryRefusal()"
        [disabled]="lines.state() !== 'ready'"
        (typeChosen)="replaceBy(form, $event)"
        (storeChosen)="replaceBy(form, 'pickup', $event)"
      >
        @if (!isSettled(form)) {
          <app-attention tone="amber">Escolha como você quer receber este produto.</app-attention>
        }
      </app-offer-choice>
    } @else {
      <app-attention>
        Erro ao carregar as informações desse produto.
        <button
          type="button"
          class="v-link"
          [disabled]="lines.state() !== 'ready'"
          (click)="lines.readAgain()"
        >
          Tente novamente
        </button>
      </app-attention>
    }
  `,
  host: { class: 'v-card v-stack' },
})
export class ProductItemComponent {
  /** Undefined when the line's offers couldn't be read. */
  readonly item = input.required<ItemDelivery | undefined>();
  readonly address = input.required<Address>();

  /** The customer's choice while it is on its way, then what the line has. */
  protected readonly shown = linkedSignal<{ type: DeliveryType | null; store?: PickupOption }>(() => {
    const form = this.item();
    const type = form?.delivery_type ?? null;
    return { type, store: form && type === 'pickup' ? storeOffering(form, [form.product.id]) : undefined };
  });
  /** Outside the range, whatever can be picked up is picked up. */
  protected readonly deliveryRefusal = computed(() =>
    isOutOfRange(this.address()) && offerFor(this.item(), 'pickup') ? 'Endereço fora da área de entrega' : '',
  );
  /** A product from the search across stores comes without a way, and another address may not offer the line's. */
  protected readonly isSettled = isSettled;

  constructor(protected readonly lines: LineOffers) {}

  protected async replaceBy(form: ItemDelivery, type: DeliveryType, store?: PickupOption): Promise<void> {
    const offer = offerFor(form, type, store);
    if (!offer) return;
    this.shown.set({ type, store });
    await this.lines.replaceBy(form.item_id, offer);
  }
}
