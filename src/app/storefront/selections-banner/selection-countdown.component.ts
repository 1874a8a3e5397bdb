import { Component, computed, input, type Signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { SelectionBanner } from '../../products/selection.model';
import { countdown } from '../../shell/core/countdown';
import { endOf, timeLeft } from './time-left';

/** Counts down to a moment in milliseconds, as long as the component that calls this lives. */
export function secondsUntil(end: () => number): Signal<number> {
  return rxResource({
    params: end,
    stream: ({ params }) => countdown((params - Date.now()) / 1000),
    defaultValue: 0,
  }).value;
}

/** The band that tells how long a selection lasts. Nothing once it has ended. */
@Component({
  selector: 'app-selection-countdown',
  template: `
    @if (text()) {
      <span class="band" role="timer">
        @if (selection().countdown_background; as picture) {
          <img [src]="picture" alt="" />
        }
        <span>Termina em:</span>&ngsp;<span>{{ text() }}</span>
      </span>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .band {
      position: relative;
      isolation: isolate;
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      column-gap: var(--v-2);
      padding: var(--v-1) var(--v-4);
      background: var(--v-ink);
      color: var(--v-surface);
      font: var(--v-strong) var(--v-t-small) / var(--v-l-small) var(--v-font);
      font-variant-numeric: tabular-nums;
    }
    img {
      position: absolute;
      z-index: -1;
      inset: 0;
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
  `,
})
export class SelectionCountdownComponent {
  readonly selection = input.required<SelectionBanner>();
  /** How many digits hours, minutes and seconds have at least. */
  readonly digits = input(2);

  private readonly seconds = secondsUntil(() => endOf(this.selection()));
  protected readonly text = computed(() =>
    this.seconds() > 0 ? timeLeft(this.seconds(), this.digits()) : '',
  );
}
