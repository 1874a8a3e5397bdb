import { FormControl, FormGroup, Validators } from '@angular/forms';
import { FormValidators } from '../account/form-validators';
import { phoneDigitsOf } from '../shell/form/field-format';

/** How the buyer of a sale is reached: a cellphone, and perhaps an e-mail address. */
export function contactControls() {
  return {
    cellphone: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, Validators.minLength(15), Validators.maxLength(15)],
    }),
    email: new FormControl('', { nonNullable: true, validators: FormValidators.email }),
  };
}

export type ContactForm = FormGroup<ReturnType<typeof contactControls>>;

/** A stored phone as its field shows it at first. No digit is dropped: a cut number would be somebody else's. */
export function cellphoneMask(phone: string): string {
  return phoneDigitsOf(phone).replace(/^(\d{2})(\d{0,5})/, '($1) $2-');
}

export function phoneMessages({ touched, invalid, value }: FormControl<string>): string[] {
  if (!touched || !invalid) return [];
  return [value ? 'Número inválido.' : 'Campo obrigatório.'];
}
