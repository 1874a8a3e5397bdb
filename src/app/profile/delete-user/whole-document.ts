import { type AbstractControl, type ValidatorFn, Validators } from '@angular/forms';

/** A CPF has 14 characters with its marks; what is longer is meant for a CNPJ, which has 18. */
export const wholeDocument: ValidatorFn = (field: AbstractControl<string>) =>
  Validators.minLength(field.value.length > 14 ? 18 : 14)(field);
