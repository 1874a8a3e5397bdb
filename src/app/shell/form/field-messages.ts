import type { FormGroup } from '@angular/forms';
import { fieldErrors } from './field/field-errors';
import type { FormFieldDescriptor, ServerErrors } from './form.model';

/** What is said under a field, line by line. */
export function fieldMessages(
  field: FormFieldDescriptor,
  form: FormGroup,
  errors: ServerErrors = {},
  validarPassword = false,
): string[] {
  return [
    ...ownMessages(field, form),
    ...comparisons(field, form, validarPassword),
    ...[errors[field.name] ?? []].flat(),
  ];
}

function ownMessages({ control: name, helpText }: FormFieldDescriptor, form: FormGroup): string[] {
  const control = form.get(name);
  if (!control?.errors || !control.touched) return [];
  const { pattern, required, minlength, email, expirationDate } = control.errors as Record<string, unknown>;
  const messages: string[] = [];
  if (pattern) messages.push('A senha deve conter no mínimo 8 dígitos.');
  if (required) messages.push(helpText ?? 'Campo obrigatório.');
  if (minlength) {
    const { actualLength, requiredLength } = minlength as Record<string, number>;
    messages.push(`O campo contém ${actualLength} de ${requiredLength} obrigatórios.`);
  }
  if (email) messages.push('Email inválido');
  // The rule for a card's date brings its own words.
  if (typeof expirationDate === 'string') messages.push(expirationDate);
  if (name === 'cpf') messages.push('CPF inválido');
  return messages.length > 0 ? messages : fieldErrors(control);
}

/** What is wrong with a field beside another one. */
function comparisons(
  { name, type }: FormFieldDescriptor,
  form: FormGroup,
  validarPassword: boolean,
): string[] {
  if (!form.touched) return [];
  const value = (control: string) => form.get(control)?.value as unknown;
  const messages: string[] = [];
  if (name === 'emailClone' && form.hasError(name)) messages.push('Os e-mails não correspondem');
  if (name === 'passwordClone' && form.hasError(name)) messages.push('As senhas não correspondem');
  if (validarPassword && (type === 'password' || name === 'passwordClone')) {
    const password = value('password') === '' ? value('passwordClone') : value('password');
    if (value('firstName') === password)
      messages.push('Para sua segurança, não utilize seu nome para senha.');
  }
  return messages;
}
