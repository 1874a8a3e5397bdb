import { Component } from '@angular/core';

/** Stands where a search would list what it found. */
@Component({
  selector: 'app-no-hits',
  template: 'Nenhum resultado encontrado.',
  styles: ':host { display: block; padding: var(--v-4); text-align: center }',
  host: { class: 'v-muted', role: 'status' },
})
export class NoHitsComponent {}
