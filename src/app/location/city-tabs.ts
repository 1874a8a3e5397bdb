import type { City } from './location.model';

/** The served cities of one state, or of all. */
export interface CityTab {
  /** The two-letter code, or "TODOS". */
  state: string;
  name: string;
  cities: City[];
}

/** One tab with all cities, then one a state in the order in which the list names them first. */
export function cityTabs(cities: City[]): CityTab[] {
  const states = [...new Set(cities.map(({ state }) => state))];
  return [
    { state: 'TODOS', name: 'Brasil', cities },
    ...states.map((state) => ({ state, name: state, cities: cities.filter((city) => city.state === state) })),
  ];
}
