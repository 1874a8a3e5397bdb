import type { City } from './location.model';

/** The served cities of one state, or of all. */
export interface CityTab<Place = City> {
  /** The two-letter code, or "TODOS". */
  state: string;
  name: string;
  cities: Place[];
}

/** One tab with all cities, then one for each state, in the order in which the states first appear in the list. */
export function cityTabs(cities: City[]): CityTab[] {
  const states = [...new Set(cities.map(({ state }) => state))];
  return [
    { state: 'TODOS', name: 'Brasil', cities },
    ...states.map((state) => ({ state, name: state, cities: cities.filter((city) => city.state === state) })),
  ];
}

const pictures = new Set(['TODOS', 'AL', 'BA', 'CE', 'MA', 'PA', 'PB', 'PE', 'PI', 'SE']);

/** The picture of a state, where the app has one. */
export function stateMap(uf = ''): string | undefined {
  return pictures.has(uf) ? `assets/imgs/maps/${uf}.png` : undefined;
}
