import { booleanAttribute, Directive, ElementRef, inject, input } from '@angular/core';

/**
 * What both button styles share. Pages listen for taps on the element itself, so the element keeps back the
 * taps on a disabled or loading button, before any page hears of them.
 */
@Directive()
export abstract class TapTarget {
  readonly action = input('');
  readonly disabled = input(false, { transform: booleanAttribute });
  /** On while the tap's work runs: the button keeps its colour, shows a spinner and takes no second tap. */
  readonly loading = input(false, { transform: booleanAttribute });

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const keepBack = (event: Event) => {
      if (this.disabled() || this.loading()) event.stopImmediatePropagation();
    };
    host.addEventListener('click', keepBack, { capture: true });
  }
}
