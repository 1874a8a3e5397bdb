import { eventItem } from '../../products/product-event';
import type { OrderDraft } from '../order-draft';

/** What analytics is told of an order. */
export function purchaseEvent(order: OrderDraft): Record<string, unknown> {
  const { total_price, tax, items } = order.cart();
  const card = order.payment.payments().find(({ type }) => type === 'card');
  return {
    affiliation: order.market().company_name,
    currency: 'BRL',
    transaction_id: card?.paymentId ?? '',
    shipping: order.deliveryValue(),
    value: total_price,
    tax,
    delivery_option: order.isDelivery() ? order.receivement.label : '',
    items: items.map(({ product, quantity }) => ({
      ...eventItem(product, quantity),
      item_variant: product.variant_name,
    })),
  };
}
