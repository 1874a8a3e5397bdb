import type { Location } from '../location/location.model';
import { pointOf } from '../location/point-of';
import { greatCircleDistance } from '../shell/widgets/great-circle-distance';
import type { ListedMarket, Market } from './market.model';

/**
 * A store with its distance from the customer. There is none when only his city is known. A store without a position
 * keeps the distance that the server has told.
 */
export function withDistance<M extends Market>(market: M, location: Location | null): M & ListedMarket {
  const { lat, lng } = market.location ?? {};
  if (typeof lat !== 'number' || typeof lng !== 'number') return market;
  const from = location?.code ? undefined : location && pointOf(location);
  if (!from) return { ...market, distance: undefined };
  // Rounded to 100 m: 40 m become 0 m, 370 m become 400 m.
  const kilometres = greatCircleDistance(from.lat, from.lng, lat, lng, 'K').toFixed(1);
  const metres = Math.round(Number(kilometres) * 1000);
  return {
    ...market,
    distance: metres < 1000 ? `${metres} m` : `${kilometres} Km`,
    showDistance: kilometres,
  };
}
