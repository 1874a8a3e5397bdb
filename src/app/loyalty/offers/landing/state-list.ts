import type { CrmCity, CrmState } from '../../../products/loyalty-offer.model';
import { innerRecordsOf } from '../../../shell/core/records-of';

/** A city that knows its state, by name and by code. */
export type ListedCity = CrmCity & { state: string; uf: string };
type ListedState = Omit<CrmState, 'cities'> & { cities: ListedCity[] };

/** The whole country, then the server's states. */
export function stateList(states: CrmState[]): ListedState[] {
  const listed = states.map(({ name, uf, cities }) => ({
    name,
    uf,
    cities: cities.map((city) => ({ ...city, state: name, uf })),
  }));
  return [{ name: 'Brasil', uf: 'TODOS', cities: listed.flatMap(({ cities }) => cities) }, ...listed];
}

/** The usable part of the list that the phone has stored, or undefined if there is none. */
export function storedStateList(stored: unknown): ListedState[] | undefined {
  const states = innerRecordsOf<ListedState>(stored, 'name', 'uf').map((state) => ({
    ...state,
    cities: innerRecordsOf<ListedCity>(state.cities, 'name', ({ markets }) => Array.isArray(markets)),
  }));
  return states.length > 0 ? states : undefined;
}
