/*
 * Connects the quantity selector with the purchase that the page's parts share. Quantity, terms
 * and bounds go in, and a change goes back to the purchase, whose signals then feed the selector
 * again, so no quantity is kept here. Events about the stock, the order limit and wholesale go to
 * the actions instead.
 */
import { booleanAttribute, Component, input } from '@angular/core';
import { ProductActions } from '../product-actions';
import { ProductPurchase } from '../product-purchase';
import { QuantitySelectorComponent } from '../quantity-selector/quantity-selector.component';

/** The quantity selector of a page with `purchaseProviders`. */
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
      (maxQuantityEvent)="actions.onMaxQuantity($event)"
      (orderPurchaseLimitEvent)="actions.onOrderPurchaseLimit($event)"
      (wholesaleQuantityEvent)="actions.onCheckWholesaleQuantity($event)"
    >
      <ng-content />
    </orvo-quantity-selector>
  `,
  styles: ':host { display: block }',
})
export class PurchaseQuantityComponent {
  /**
   * With `booleanAttribute` the bare attribute counts as true, and so does any text but "false".
   */
  readonly eletro = input(false, { transform: booleanAttribute });

  constructor(
    protected readonly purchase: ProductPurchase,
    protected readonly actions: ProductActions,
  ) {}
}
