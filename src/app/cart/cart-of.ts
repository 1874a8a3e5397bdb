import { amountOf, campaignFields, productsOf } from '../products/product-of';
import type { Product } from '../products/product.model';
import { numberIn } from '../shell/core/number-in';
import { innerRecordsOf, recordOf, recordsOf, storedRecordOf } from '../shell/core/records-of';
import type { Fields } from '../shell/core/settled';
import type { Cart, CartCheck, CartItem, CartTotals } from './cart.model';

const needs = ['id', (cart: Cart) => Array.isArray(cart.items) && isAmount(cart.total_price)] as const;

const cartFields: Fields<Cart> = {
  texts: ['market_name'],
  numbers: ['tax', 'delivery_tax', 'limit_by_state', 'total_weight'],
  records: {
    market: { texts: ['delivery_estimated_time'] },
    cupom: { texts: ['code'] },
    delivery_deadlines: { texts: ['delivery', 'pickup'] },
  },
  lists: { discounts: { numbers: ['discount'] } },
};

const lineFields: Fields<CartItem> = {
  texts: ['sku', 'barcode'],
  flags: ['is_segmented_campaign', 'is_take_more_pay_less'],
  records: {
    campaign_data: campaignFields,
    campaign: { texts: ['name', 'image'] },
    reference: { texts: ['image', 'reference_description'] },
  },
  lists: { campaigns: { numbers: ['discount', 'quantity_triggered'] } },
};

/** A server's cart, safe to draw and to add up. Throws when the answer is no cart. */
export function cartOf(answer: unknown): Cart {
  const cart = recordOf<Cart>(answer, ...needs, cartFields);
  const lines = recordsOf<CartItem>(cart.items, lineFields, ({ quantity, price, total_price }) =>
    [quantity, total_price ?? price].every(isAmount),
  );
  return {
    ...cart,
    ...amountsOf(cart, 'total_price', 'total_items_count', 'total_st', 'total_icms', 'total_additionals'),
    items: lines.flatMap(lineIn),
  };
}

/** Of a list of carts, those that can be used. A server may go on listing one that was emptied. */
export function cartsOf(answer: unknown): Cart[] {
  return recordsOf<Cart>(answer, ...needs, ({ items }) => items.length > 0).map(cartOf);
}

/** What the server's check has taken out of a cart. */
export function removedItemsOf(list: unknown): CartCheck['removed_items'] {
  return innerRecordsOf<CartCheck['removed_items'][number]>(list, ({ product }) => !!product, {
    numbers: ['total_price'],
    records: { product: { texts: ['image', 'name', 'measure_type'], textsOrNumbers: ['measure'] } },
  });
}

/** Whatever the server leaves out of it or of its product, a line that is charged has to be seen. */
function lineIn(given: CartItem, index: number): CartItem[] {
  const { quantity, price } = amountsOf(given, 'quantity', 'price');
  const line = { ...given, id: given.id ?? index, total_price: given.total_price ?? quantity * price };
  const sold: Partial<Product> | null = line.product;
  const name = typeof sold?.name === 'string' && sold.name ? sold.name : 'Produto';
  const [product] = productsOf([{ ...sold, name, price: amountOf(sold?.price) ?? line.price }]);
  if (!product) return [];
  return [
    {
      ...line,
      ...amountsOf(line, 'quantity', 'price', 'total_price', 'st_value', 'icms_value', 'total_discount'),
      additionals: innerRecordsOf(line.additionals, 'name', {
        texts: ['name', 'description'],
        numbers: ['price'],
      }),
      product,
    },
  ];
}

/** Servers write some amounts as text, and leave out some that are 0. */
function amountsOf<T>(record: T, ...names: (keyof T & string)[]): Record<string, number> {
  return Object.fromEntries(names.map((name) => [name, numberIn(record[name]) || 0]));
}

export function isAmount(value: unknown): boolean {
  return Number.isFinite(numberIn(value));
}

/** Null where a change's answer holds none. */
export function totalsOf(answer: unknown): CartTotals | null {
  const numbers = ['total_price', 'total_items'] as const;
  return storedRecordOf<CartTotals>(answer, 'cart_id', { numbers }, (totals) =>
    numbers.every((name) => isAmount(totals[name])),
  );
}
