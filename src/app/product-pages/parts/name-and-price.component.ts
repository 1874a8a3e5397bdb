/*
 * Sets a product's heading, with its flag, campaign EAN and seal, above its price and portion. The
 * price is worked out by the parent and only displayed here, either bare or inside a button when
 * it may be changed. A tap on that button goes back to the parent, which does the changing.
 */
import { Component, input, output } from '@angular/core';
import type { Product } from '../../products/product.model';
import type { shownPrice } from '../standard/shown-price';
import { HeadingComponent } from './heading.component';
import { PortionComponent } from './portion.component';
import { PriceComponent } from './price.component';
import { SealComponent } from './seal.component';

/** What stands under the pictures of a product that brings no campaign along. */
@Component({
  selector: 'app-name-and-price',
  imports: [HeadingComponent, PortionComponent, PriceComponent, SealComponent],
  template: `
    @let product = of();
    <app-product-heading [brand]="product.brand" [name]="product.name" [codes]="product">
      @if (product.is_from_distribution_center) {
        <img src="/assets/imgs/icons/flagCD.svg" alt="Centro de distribuição" height="24" />
      }
      @if (product.productsCampaignCashback; as campaign) {
        <p class="v-small v-muted"><b>EAN:</b> {{ campaign.ean }}</p>
      }
      <app-seal [of]="product" />
    </app-product-heading>
    <div>
      @if (price(); as shown) {
        @if (variable()) {
          <button type="button" class="v-plain v-sec" (click)="priceTapped.emit()">
            <app-product-price [price]="shown.price" [old]="shown.old" unit="Alterar valor" />
          </button>
        } @else {
          <app-product-price [price]="shown.price" [old]="shown.old" />
        }
      }
      <app-product-portion [product]="product" />
    </div>
  `,
  host: { class: 'v-stack' },
})
export class NameAndPriceComponent {
  readonly of = input.required<Product>();
  /**
   * Typed by what shownPrice returns, so a change there is checked here too. When it is empty no
   * price is drawn, but the portion still is.
   */
  readonly price = input.required<ReturnType<typeof shownPrice>>();
  /** A salesperson may change the price. */
  readonly variable = input(false);

  /**
   * Carries no value, and can fire only while variable is true and there is a price to tap.
   */
  readonly priceTapped = output();
}
