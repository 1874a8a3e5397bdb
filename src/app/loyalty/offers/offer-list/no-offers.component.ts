/*
 * Tells the customer that no offers were found and gives him tips for another search, in one
 * wording for a search and another for a list that is empty without one.
 */
import { Component, input } from '@angular/core';

/** Stands in place of an empty list of offers. */
@Component({
  selector: 'app-no-offers',
  template: `
    <img src="assets/imgs/icons/rafiki.png" alt="Não encontrado" />
    @if (searched()) {
      <p>
        Poxa, nenhum resultado encontrado para <b>"{{ searched() }}".</b>
      </p>
    } @else {
      <b>Poxa, nenhum Produto encontrado.</b>
    }
    <p>Que tal pesquisar de novo seguindo as dicas abaixo? ;)</p>
    <ul>
      <li>Confira se o termo foi digitado certinho{{ searched() ? '' : ';' }}</li>
      <li>Use menos palavras ou termos menos específicos{{ searched() ? '' : ';' }}</li>
      <li>
        Tente outro produto ou navegue pelos departamentos para encontrar o que você precisa{{
          searched() ? '' : '.'
        }}
      </li>
    </ul>
  `,
  styles: 'p { overflow-wrap: anywhere } ul { padding-inline-start: var(--v-4); text-align: start }',
  host: { class: 'v-empty' },
})
export class NoOffersComponent {
  /**
   * An empty term counts as no search, just like a missing one. It selects the first sentence and
   * also the punctuation at the end of the tips.
   */
  readonly searched = input<string>();
}
