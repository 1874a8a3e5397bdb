import type { CartItem } from '../cart/cart.model';
import type { Order, OrderPayment } from '../orders/order.model';
import type { CartPackage, PaymentChoice } from './electronics.model';
import { asOrdered, packagePayment, packageRequest, recognised, valueWithTax } from './package-rules';

const market_delivery = {
  delivery: { delivery_data: { content: { delivery_tax: 24.9, items: [{ id: 1 }] } } },
  pickup: { options: [] },
};
const delivered: CartPackage = {
  id: 7,
  cart_id: 7,
  market_id: 401,
  delivery_type: 'delivery',
  items: [],
  discounts: [],
  total_price: 89.9,
  total_additionals: 0.2,
  total_discounts: 15,
  market_delivery,
};
const card: PaymentChoice = { type: 'card', provider: 'cielo', brand: 'Visa', default: true };

it.each([
  { what: 'called anew', split: ['21 401 a', '22 402 b'], ids: [1, 2] },
  {
    what: 'called anew, in another order and with more in it',
    split: ['21 402 b', '22 401 c a'],
    ids: [2, 1],
  },
  { what: 'called as before, beside a new one like it', split: ['21 401 a', '1 401 a'], ids: [21, 1] },
  { what: 'called anew, beside a new one like it', split: ['21 401 a', '22 401 a'], ids: [1, 22] },
  { what: 'gone, and another seller has the same', split: ['21 403 a'], ids: [21] },
])('knows a package that is $what', ({ split, ids }) => {
  const packageIn = (text: string) => {
    const [id, market_id, ...goods] = text.split(' ');
    const items = goods.map((product) => ({ product: { id: product } }) as CartItem);
    return { ...delivered, id: Number(id), cart_id: Number(id), market_id, items };
  };
  const known = ['1 401 a', '2 402 b'].map(packageIn);
  expect(recognised(split.map(packageIn), known).map(({ id }) => id)).toEqual(ids);
});

it('charges services and the fee of a delivery, less the discounts', () => {
  expect(valueWithTax(delivered)).toBe(100);
  expect(valueWithTax({ ...delivered, delivery_type: 'pickup' })).toBe(75.1);
});

it.each([
  { installments: 3, cvv: '123', payment: { amount: 89.9, price: '33.33', installments: 3, cvv: '123' } },
  { installments: 3, cvv: '12', payment: undefined },
  { installments: undefined, cvv: '1234', payment: undefined },
])('a card with $installments instalments and the code $cvv', ({ payment, ...typed }) => {
  expect(packagePayment(delivered, card, typed)).toEqual(payment && { ...card, ...payment });
});

it('orders no delivery whose fee is unknown', () => {
  const payments = packagePayment(delivered, { ...card, type: 'pix' }, { cvv: '' });
  const undeliverable = { ...market_delivery, delivery: {} };
  expect(packageRequest({ ...delivered, payments }, 11, 1)).toBeDefined();
  expect(packageRequest({ ...delivered, payments, market_delivery: undeliverable }, 11, 1)).toBeUndefined();
});

it.each<{ paid: OrderPayment; payments: object }>([
  { paid: { provider: 'pix', installments: 1 }, payments: { type: 'pix', provider: 'pix' } },
  {
    paid: { provider: 'cielo', installments: 3, card_last_four: '0011', data: { card_brand: 'Visa' } },
    payments: { type: 'card', brand: 'Visa', card_number: '0011', installments: 3, price: '50.00' },
  },
])(
  'an order that was found by $paid.provider says what it holds, not what was chosen',
  ({ paid, payments }) => {
    const chosen = packagePayment(delivered, card, { installments: 10, cvv: '123' });
    const order: Partial<Order> = {
      delivery_type: 'delivery',
      delivery_tax: 74.9,
      payed_amount: 150,
      items: [],
      payments: [paid],
    };
    expect(asOrdered({ ...delivered, payments: chosen }, order as Order)).toMatchObject({
      value_with_tax: 150,
      order: { fee: 74.9 },
      payments,
    });
  },
);
