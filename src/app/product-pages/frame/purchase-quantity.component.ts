import { booleanAttribute, Component, input } from '@angular/core';
import { ProductPurchase } from '../product-purchase';
import { QuantitySelectorComponent } from '../quantity-selector/quantity-selector.component';

/** The quantity selector of the `ProductPurchase` that the page provides. */
@Component({
  selector: 'app-purchase-quantity',
  imports: [QuantitySelectorComponent],
  template: `
    @let product = purchase.product();
    <orvo-quantity-selector
      [eletro]="eletro()"
      [product]="product"
      [quantity]="purchase.quantity()"
      [terms]="purchase.terms()"
      [maxQuantity]="purchase.bounds().stock"
      [orderPurchaseLimit]="purchase.bounds().limit"
      (quantityEvent)="purchase.onQuantityChange($event)"
      (maxQuantityEvent)="purchase.onMaxQuantity($event)"
      (orderPurchaseLimitEvent)="purchase.onOrderPurchaseLimit($event)"
      (wholesaleQuantityEvent)="purchase.onCheckWholesaleQuantity($event)"
    >
      <ng-content />
    </orvo-quantity-selector>
  `,
  styles: ':host { display: block }',
})
export class PurchaseQuantityComponent {
  readonly eletro = input(false, { transform: booleanAttribute });

  constructor(protected readonly purchase: ProductPurchase) {}
}
