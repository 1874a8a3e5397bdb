import type { Market } from '../market.model';
import { marketBadges } from './market-badges';

it.each([
  { delivery: 'Hoje', pickup: 'Hoje', texts: ['Delivery hoje', 'Retirada hoje'] },
  { delivery: 'Amanhã', pickup: 'Amanhã', texts: ['Delivery amanhã', 'Retirada amanhã'] },
  { delivery: 'Dia', pickup: 'Sem entrega', texts: ['Delivery', 'Retirada'] },
  { delivery: 'Sem entrega', pickup: 'Dia', texts: [] },
])('delivery "$delivery", pick-up "$pickup": $texts', ({ delivery, pickup, texts }) => {
  const market = {
    has_delivery: true,
    delivery_day: { description: delivery },
    has_pickup: true,
    pickup_day: { description: pickup },
  } as Market;
  expect(marketBadges(market, false).map(({ text }) => text)).toEqual(texts);
});

it('tells only partners of their commission', () => {
  const market = { is_cashback: true, c2c_has_seller_commission: true } as Market;
  expect(marketBadges(market, false).map(({ text }) => text)).toEqual(['Cashback']);
  expect(marketBadges(market, true).map(({ text }) => text)).toEqual(['Cashback', 'Comissão']);
});
