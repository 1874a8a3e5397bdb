import { Component, computed, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { interval } from 'rxjs';
import { MovingPictureComponent } from '../shell/widgets/moving-picture.component';

const items = [
  { picture: 'icons/loading1', text: 'Carregando os itens do meu carrinho...' },
  { picture: 'icons/loading2', text: 'Carregando meus endereços cadastrados...' },
  { picture: 'icons/loading3', text: 'Disponibilizando as formas de pagamentos...' },
];

/** Stands in the place of a checkout's content while it loads, so that the header's way back stays free. */
@Component({
  selector: 'vendaro-loading-animation',
  imports: [MovingPictureComponent],
  template: `
    <app-moving-picture [name]="item().picture" />
    @if (showText()) {
      <p class="v-muted" role="status">{{ item().text }}</p>
    }
  `,
  styles: `
    :host {
      display: grid;
      flex: 1;
      place-content: center;
      justify-items: center;
      gap: var(--v-3);
      padding: var(--v-page);
      text-align: center;
    }
    :host(.v-on-ground) {
      background: var(--v-ground);
    }
  `,
})
export class LoadingAnimationComponent {
  readonly showText = input(true);

  private readonly turn = toSignal(interval(2500), { initialValue: -1 });
  protected readonly item = computed(() => items[(this.turn() + 1) % items.length]);
}
