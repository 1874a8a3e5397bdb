import type { MarketWithProducts } from '../../../products/product.model';
import { resultBadges, sortEstablishmentsByOpeningStatus } from './store-results';

it('puts closed stores last, drops those without hours, and keeps the order otherwise', () => {
  const markets = ['closed', 'open', 'not_available', undefined, 'closed', 'open'].map(
    (opening_status, id) => ({ id, opening_status }) as MarketWithProducts,
  );
  expect(sortEstablishmentsByOpeningStatus(markets).map(({ id }) => id)).toEqual([1, 3, 5, 0, 4]);
});

it.each([
  {
    market: { opening_status: 'open', has_delivery: true, delivery_radius: '15 ' },
    says: 'Aberto, Delivery até 15Km',
  },
  { market: { has_delivery: true, delivery_radius: null, is_wholesale: true }, says: 'Delivery, Atacado' },
  { market: { opening_status: 'closed', has_pickup: true }, says: 'Fechado, Retirada' },
  { market: { opening_status: 'open', has_pickup: true, is_cashback: true }, says: 'Dinheiro de volta' },
])('a store says $says', ({ market, says }) => {
  expect(
    resultBadges(market as MarketWithProducts)
      .map(({ text }) => text)
      .join(', '),
  ).toBe(says);
});
