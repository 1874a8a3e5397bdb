import type { AbstractControl, ValidatorFn } from '@angular/forms';

/**
 * For a form that asks for something twice: holds it back until both fields say the same. The error bears the name of
 * the second field. `ignoreCase` is for e-mail addresses, which their fields show in small letters.
 */
export function repeats(name: string, repeatedAs: string, { ignoreCase = false } = {}): ValidatorFn {
  return (form) => {
    const texts = [name, repeatedAs].map((field) => textOf(form.get(field)));
    const [first, second] = ignoreCase ? texts.map((text) => text.toLowerCase()) : texts;
    return first === second ? null : { [repeatedAs]: true };
  };
}

function textOf(control: AbstractControl<string> | null): string {
  return control?.value ?? '';
}
