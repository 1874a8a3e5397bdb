import { Injectable } from '@angular/core';
import { states } from './state-uf-table';

/** The 27 federative units, as screens list them. */
@Injectable({ providedIn: 'root' })
export class StatesService {
  readonly states = states;
  /** From the two-letter code to the name. */
  readonly statesAbreviation: Readonly<Record<string, string>> = Object.fromEntries(
    states.map(({ name, state }) => [state, name]),
  );
}
