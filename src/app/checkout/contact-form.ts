import { FormControl, FormGroup, Validators } from '@angular/forms';
import { FormValidators } from '../account/form-validators';

/** How the buyer of a sale is reached: a cellphone, and perhaps an e-mail address. */
export function contactControls() {
  return {
    cellphone: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, Validators.minLength(15)],
    }),
    email: new FormControl('', { nonNullable: true, validators: FormValidators.email }),
  };
}

export type ContactForm = FormGroup<ReturnType<typeof contactControls>>;

export function phoneMessages({ touched, invalid, value }: FormControl<string>): string[] {
  if (!touched || !invalid) return [];
  return [value ? 'Número inválido.' : 'Campo obrigatório.'];
}
