import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { NumberToBRLPipe } from '../shell/widgets/number-to-brl.pipe';
import { addressLine } from './address-line';
import { CheckoutDoverService } from './checkout-dover.service';
import type { CartPackage, PickupOption } from './electronics.model';
import { deliveryOf } from './offer-rules';
import { packageFee } from './package-rules';
import { PlaceComponent } from './place.component';

/** What a package costs beside its products, and where the customer gets it. */
@Component({
  selector: 'app-package-terms',
  imports: [NgTemplateOutlet, NumberToBRLPipe, PlaceComponent],
  template: `
    @let isDelivery = item().delivery_type === 'delivery';
    @let isDue = total() !== undefined;
    <ng-template #services let-label>
      @for (line of item().items; track line.id) {
        @for (service of line.additionals; track service.id) {
          <div>
            <dt>{{ label }}</dt>
            <dd>{{ line.quantity > 1 ? line.quantity + 'x ' : '' }}R$ {{ service.price | numberToBRL }}</dd>
          </div>
        }
      }
    </ng-template>
    <dl class="v-sum">
      @if (isDue) {
        <ng-container *ngTemplateOutlet="services; context: { $implicit: 'Serviço de montagem' }" />
      }
      @if (item().total_discounts; as discount) {
        <div class="is-save">
          <dt>Desconto do pacote:</dt>
          <dd>- R$ {{ discount | numberToBRL }}</dd>
        </div>
      }
      @if (isDelivery) {
        <div>
          <dt><b>Delivery:</b> {{ delivery()?.market?.information_delivery }}</dt>
          <dd>
            @if (shipping().fee !== undefined) {
              R$ {{ shipping().fee | numberToBRL }}
            }
          </dd>
        </div>
      } @else {
        <div class="is-save">
          <dt><b>Retirada:</b> {{ store()?.information_pickup }}</dt>
          <dd>Grátis</dd>
        </div>
      }
      @if (isDue) {
        <div class="is-total">
          <dt>Total a pagar</dt>
          <dd>R$ {{ total() | numberToBRL }}</dd>
        </div>
      } @else {
        <ng-container *ngTemplateOutlet="services; context: { $implicit: 'Adicional de montagem' }" />
      }
    </dl>
    @if (isDelivery) {
      <app-place caption="Endereço de entrega" [address]="address()" />
    } @else {
      <app-place
        caption="Endereço para retirada"
        [name]="store()?.company_name"
        [address]="store()?.full_address"
      />
    }
  `,
  styleUrl: './package.scss',
  host: { class: 'v-stack' },
})
export class PackageTermsComponent {
  readonly item = input.required<CartPackage>();
  readonly store = input<PickupOption['market']>();
  /** Of a package that is still to pay. */
  readonly total = input<number>();

  protected readonly delivery = computed(() => deliveryOf(this.item().market_delivery));
  protected readonly shipping = computed(
    () =>
      this.item().order ?? {
        address: this.checkoutDoverService.chooseAddress(),
        fee: packageFee(this.item()),
      },
  );
  protected readonly address = computed(() => {
    const { address } = this.shipping();
    return address ? addressLine(address) : undefined;
  });

  constructor(private readonly checkoutDoverService: CheckoutDoverService) {}
}
