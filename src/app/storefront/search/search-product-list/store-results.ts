import { openingStatus } from '../../../markets/opening-status';
import type { MarketWithProducts } from '../../../products/product.model';

/** Closed stores go last, and those whose hours nobody knows are left out. */
export function sortEstablishmentsByOpeningStatus(markets: MarketWithProducts[]): MarketWithProducts[] {
  const known = markets.filter((market) => openingStatus(market) !== 'not_available');
  const closed = known.filter((market) => openingStatus(market) === 'closed');
  const others = known.filter((market) => openingStatus(market) !== 'closed');
  return [...others, ...closed];
}

/** What is said of a store above its products. */
export function resultBadges(market: MarketWithProducts): { text: string; look: string }[] {
  if (market.is_cashback) return [{ text: 'Dinheiro de volta', look: 'is-purple' }];
  const status = openingStatus(market);
  // The server writes one character more than the number.
  const radius = String(market.delivery_radius ?? '').slice(0, -1);
  return [
    { shown: status === 'open', text: 'Aberto', look: 'is-green has-dot' },
    { shown: status === 'closed', text: 'Fechado', look: 'is-red has-dot' },
    { shown: market.has_delivery, text: radius ? `Delivery até ${radius}Km` : 'Delivery', look: 'is-blue' },
    { shown: market.has_pickup, text: 'Retirada', look: 'is-amber' },
    { shown: market.is_wholesale, text: 'Atacado', look: '' },
  ].filter(({ shown }) => shown);
}
