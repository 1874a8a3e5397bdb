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
  const badges: MarketBadge[] = [];
  const deliveryText = delivery[market.delivery_day?.description ?? ''];
  const pickupText = pickup[market.pickup_day?.description ?? ''];
  if (market.has_delivery && deliveryText) badges.push({ text: deliveryText, colour: 'blue' });
  if (market.has_pickup && pickupText) badges.push({ text: pickupText, colour: 'amber' });
  if (market.is_cashback) badges.push({ text: 'Cashback', colour: 'purple' });
  if (isPartner && market.c2c_has_seller_commission) badges.push({ text: 'Comissão', colour: 'green' });
  return badges;
}
