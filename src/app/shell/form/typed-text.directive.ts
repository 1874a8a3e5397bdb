import { Directive, input } from '@angular/core';
import { NgControl } from '@angular/forms';
import { caretAfter, type FieldFormat } from './field-format';

/**
 * Rewrites what is typed, pasted or filled in, and leaves the caret where the customer works. A word that the keyboard
 * is still building waits for its end: rewritten, it would count as typed, and each further key would add it once more.
 * The form gets the text without the blanks around it: keyboards add one after each word that they suggest.
 */
@Directive({
  selector: 'ion-input[appTypedText], ion-textarea[appTypedText]',
  host: {
    '(ionFocus)': 'start()',
    '(ionInput)': 'take($any($event).detail.event)',
    '(compositionend)': 'take($event)',
  },
})
export class TypedTextDirective {
  readonly format = input<FieldFormat>();
  /** For passwords, in which blanks count. */
  readonly keepsBlanks = input(false);
  private before = '';

  constructor(private readonly control: NgControl) {}

  protected start(): void {
    this.before = String(this.control.value ?? '');
  }

  protected take(event?: Partial<InputEvent>): void {
    if (!event?.isComposing) this.rewrite(event?.target);
    const text: unknown = this.control.value;
    if (this.keepsBlanks() || typeof text !== 'string' || text === text.trim()) return;
    // The field itself keeps its blanks, for the next word may follow.
    this.control.control?.setValue(text.trim(), { emitModelToViewChange: false });
  }

  private rewrite(field?: EventTarget | null): void {
    const format = this.format();
    if (!format || !(field instanceof HTMLInputElement)) return;
    const typed = field.value;
    const written = format(typed, this.before);
    this.before = written;
    if (written === typed) return;
    const caret = caretAfter(typed, field.selectionStart ?? typed.length, written);
    // Before the form writes the value: the caret stays in a field that holds its text already.
    field.value = written;
    field.setSelectionRange(caret, caret);
    this.control.control?.setValue(written);
  }
}
