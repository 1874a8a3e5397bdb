import { Directive, input } from '@angular/core';
import { NgControl } from '@angular/forms';

/** A format that a field writes by itself. */
export interface Mask {
  /** The characters that the customer types; all others are dropped or belong to the format. */
  typed: RegExp;
  format(characters: string): string;
}

/** Shapes a field's text while it is typed. The caret stays behind the character that it stood behind. */
@Directive({
  selector: 'ion-input[mask]',
  host: { '(beforeinput)': 'remember($event)', '(input)': 'shape($event)' },
})
export class MaskDirective {
  readonly mask = input.required<Mask>();
  private before = '';

  constructor(private readonly control: NgControl) {}

  protected remember(event: Event): void {
    this.before = this.charactersOf((event.target as HTMLInputElement).value);
  }

  protected shape(event: Event): void {
    const field = event.target as HTMLInputElement;
    const caret = field.selectionStart ?? field.value.length;
    let left = this.charactersOf(field.value.slice(0, caret));
    const right = this.charactersOf(field.value.slice(caret));
    // Who deletes a dot or a dash of the format means the character before it.
    const deletes = (event as InputEvent).inputType === 'deleteContentBackward';
    if (deletes && left + right === this.before) left = left.slice(0, -1);

    const text = this.mask().format(left + right);
    if (text === field.value) return;
    this.control.control?.setValue(text);
    const place = right ? this.placeBehind(left.length, text) : text.length;
    field.setSelectionRange(place, place);
  }

  private charactersOf(text: string): string {
    return Array.from(text)
      .filter((character) => this.mask().typed.test(character))
      .join('');
  }

  private placeBehind(count: number, text: string): number {
    let place = 0;
    for (let seen = 0; seen < count && place < text.length; place++) {
      if (this.mask().typed.test(text[place])) seen++;
    }
    return place;
  }
}
