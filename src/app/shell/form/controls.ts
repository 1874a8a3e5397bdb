import { FormControl, type ValidatorFn } from '@angular/forms';

/** Empty at first and after a reset, never null. */
export function text(...validators: ValidatorFn[]): FormControl<string> {
  return new FormControl('', { nonNullable: true, validators });
}

/** Off at first and after a reset, never null. */
export function flag(...validators: ValidatorFn[]): FormControl<boolean> {
  return new FormControl(false, { nonNullable: true, validators });
}
