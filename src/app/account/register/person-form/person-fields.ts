/*
 * Describes the fields of a person's registration as data and names those that are still invalid.
 * The consents are appended from their own table, whose keys serve as control names, so a new
 * consent there needs a control of that name in the form.
 */
import type { FormGroup } from '@angular/forms';
import type { FormFieldDescriptor } from '../../../shell/form/form.model';
import { consents } from '../consents';

/** The fields below the CPF. `autocomplete` lets phones fill them in and password managers keep the sign-in. */
export const registerFormfields: FormFieldDescriptor[] = [
  field('firstName', 'Nome', 'text', 'Digite seu nome', 'given-name'),
  field('lastName', 'Último nome', 'text', 'Digite seu último nome', 'family-name'),
  field('email', 'E-mail', 'email', 'Digite seu e-mail', 'username', 'email'),
  field('emailClone', 'Confirme o e-mail', 'email', 'Confirme o e-mail', 'email', 'email'),
  field('password', 'Senha', 'password', 'Digite uma senha', 'new-password'),
  field('passwordClone', 'Confirme a senha', 'password', 'Confirme a senha', 'new-password'),
  field('birthdate', 'Data de nascimento', 'tel', 'Digite sua data de nascimento', 'bday'),
  field('phone', 'Contato', 'tel', 'Digite seu celular', 'tel-national', 'numeric'),
  field('city', 'Cidade', 'modal'),
  ...Object.entries(consents).map(([control, display]) => field(control, display, 'checkbox')),
];

/** The labels of the fields that hold the registration back. */
export function missingPersonFields(form: FormGroup): string[] {
  // The CPF is put in front because it isn't among the described fields. Errors of the group count
  // under the field's name, as well as the control's own. The terms get a short label, since their
  // display text is a whole sentence.
  return [{ control: 'cpf', display: 'CPF' }, ...registerFormfields]
    .filter(({ control }) => form.get(control)?.invalid || form.hasError(control))
    .map(({ control, display }) => (control === 'terms_accepted' ? 'Termos de uso' : display));
}

/**
 * Has to remain a function declaration: it is hoisted, and the list above calls it while the
 * module loads.
 */
function field(
  name: string,
  display: string,
  type: string,
  placeholder?: string,
  autocomplete?: string,
  inputmode?: string,
): FormFieldDescriptor {
  return { name, control: name, display, type, placeholder, autocomplete, inputmode };
}
