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
  /** Without one, the field leaves its text alone. */
  readonly mask = input.required<Mask | undefined>();
  private before = '';

  constructor(private readonly control: NgControl) {}

  protected remember(event: Event): void {
    this.before = charactersOf((event.target as HTMLInputElement).value, this.mask());
  }

  protected shape(event: Event): void {
    const mask = this.mask();
    if (!mask) return;
    const field = event.target as HTMLInputElement;
    const caret = field.selectionStart ?? field.value.length;
    let left = charactersOf(field.value.slice(0, caret), mask);
    const right = charactersOf(field.value.slice(caret), mask);
    // Who deletes a dot or a dash of the format means the character before it.
    const deletes = (event as InputEvent).inputType === 'deleteContentBackward';
    if (deletes && left + right === this.before) left = left.slice(0, -1);

    const text = mask.format(left + right);
    if (text === field.value) return;
    this.control.control?.setValue(text);
    const place = right ? placeBehind(left.length, text, mask) : text.length;
    field.setSelectionRange(place, place);
  }
}

function charactersOf(text: string, mask?: Mask): string {
  return Array.from(text)
    .filter((character) => mask?.typed.test(character))
    .join('');
}

function placeBehind(count: number, text: string, mask: Mask): number {
  let place = 0;
  for (let seen = 0; seen < count && place < text.length; place++) {
    if (mask.typed.test(text[place])) seen++;
  }
  return place;
}
