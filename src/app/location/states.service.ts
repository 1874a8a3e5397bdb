import { Injectable } from '@angular/core';
import { states } from './state-uf-table';

/** No screen asks it yet: the 27 federative units, for lists and for the name of a two-letter code. */
@Injectable({ providedIn: 'root' })
export class StatesService {
  readonly states = states;
  /** From the two-letter code to the name. */
  readonly statesAbreviation: Readonly<Record<string, string>> = Object.fromEntries(
    states.map(({ name, state }) => [state, name]),
  );
}
