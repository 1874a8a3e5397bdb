import { Component, input } from '@angular/core';

/** An address beside its pin. What is put inside stands at its end. */
@Component({
  selector: 'app-place',
  template: `
    <img src="assets/imgs/icons/pin4.png" alt="" width="20" height="20" />
    <span class="lines">
      @if (name()) {
        <b>{{ name() }}</b>
      }
      <span>{{ address() }}</span>
      @if (caption()) {
        <span class="v-small v-muted">{{ caption() }}</span>
      }
    </span>
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-wrap: wrap;
      align-items: center;
      justify-content: flex-end;
      gap: 0 var(--v-3);
    }
    img {
      object-fit: contain;
    }
    .lines {
      display: grid;
      flex: 1 1 min(8rem, 70%);
      overflow-wrap: anywhere;
    }
  `,
})
export class PlaceComponent {
  readonly name = input<string>();
  readonly address = input<string>();
  readonly caption = input<string>();
}
