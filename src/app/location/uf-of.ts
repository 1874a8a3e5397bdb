import { withoutAccents } from '../shell/widgets/without-accents';
import { stateUfTable } from './state-uf-table';

const ufs = new Map(Object.entries(stateUfTable).map(([spelling, uf]) => [withoutAccents(spelling), uf]));

/** The two letters of a state, however a geocoder or a customer wrote it; undefined for what is no state. */
export function ufOf(state: string | null | undefined): string | undefined {
  return ufs.get(withoutAccents((state ?? '').trim().replace(/\s+/g, ' ')));
}
