import type { City, Location } from './location.model';
import { ufOf } from './uf-of';

/** Names under which geocoders know a city that the servers call otherwise. */
const aliases: Record<string, string | undefined> = { 'São Luís do Maranhão': 'São Luís' };

/** The served city in which a location lies. Names alone don't do: two states may have a city of one name. */
export function findCity(
  cities: readonly City[],
  location: Pick<Location, 'name' | 'city' | 'state'>,
): City | undefined {
  const wanted = location.name ?? location.city ?? '';
  const name = aliases[wanted] ?? wanted;
  const state = ufOf(location.state);
  return cities.find((city) => city.name === name && city.state === state);
}
