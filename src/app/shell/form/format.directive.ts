import { Directive, input } from '@angular/core';
import { NgControl } from '@angular/forms';
import { caretAfter, type FieldFormat } from './field-format';

/** Rewrites what is typed, pasted or filled in, and leaves the caret where the customer works. */
@Directive({
  selector: 'ion-input[appFormat]',
  host: { '(ionFocus)': 'start()', '(ionInput)': 'rewrite($event)' },
})
export class FormatDirective {
  readonly appFormat = input<FieldFormat>();
  private before = '';

  constructor(private readonly control: NgControl) {}

  protected start(): void {
    this.before = String(this.control.value ?? '');
  }

  protected rewrite({ detail }: CustomEvent<{ event?: Event }>): void {
    const format = this.appFormat();
    const field = detail.event?.target;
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
