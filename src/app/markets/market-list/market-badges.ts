import type { Market } from '../market.model';

interface MarketBadge {
  text: string;
  colour: 'blue' | 'amber' | 'purple' | 'green';
}

const delivery: Record<string, string | undefined> = {
  Hoje: 'Delivery hoje',
  Amanhã: 'Delivery amanhã',
  Dia: 'Delivery',
};
const pickup: Record<string, string | undefined> = {
  Hoje: 'Retirada hoje',
  Amanhã: 'Retirada amanhã',
  'Sem entrega': 'Retirada',
};

/** What a store offers, in short. Only partners of the programme read of their commission. */
export function marketBadges(market: Market, isPartner: boolean): MarketBadge[] {
  const badges: [condition: boolean | undefined, text: string | undefined, colour: MarketBadge['colour']][] =
    [
      [market.has_delivery, delivery[market.delivery_day?.description ?? ''], 'blue'],
      [market.has_pickup, pickup[market.pickup_day?.description ?? ''], 'amber'],
      [market.is_cashback, 'Cashback', 'purple'],
      [isPartner && market.c2c_has_seller_commission, 'Comissão', 'green'],
    ];
  return badges.flatMap(([condition, text, colour]) => (condition && text ? { text, colour } : []));
}
