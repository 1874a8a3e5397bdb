import type { AbstractControl } from '@angular/forms';
import { digitsOf } from '../field-format';

type Line = string | ((error: Record<string, number>, text: string) => string);

const length: Line = ({ actualLength, requiredLength }) =>
  `O campo contém ${actualLength} de ${requiredLength} obrigatórios.`;
const wrongEmail = 'Digite um email válido.';

/** A rule whose error has no line here would hold a customer back without a word. */
const lines: Record<string, Line> = {
  minlength: length,
  maxlength: length,
  cnpjInvalido: 'CNPJ inválido.',
  cpfInvalido: 'CPF inválido.',
  loginIdentifierInvalido: (_, text) => identifierFault(text),
  email: wrongEmail,
  cannotContainSpace: 'Retire os espaços em branco no início ou fim do email.',
};

/** What is wrong with a field that the customer has left, a line for each fault. */
export function fieldErrors(
  { errors, touched, value }: AbstractControl<unknown>,
  required = 'Campo obrigatório.',
): string[] {
  if (!errors || !touched) return [];
  // The other rules don't apply to an empty field.
  if ('required' in errors) return required ? [required] : [];
  return Object.entries(lines)
    .filter(([key]) => key in errors)
    .map(([key, line]) =>
      typeof line === 'string' ? line : line(errors[key] as Record<string, number>, String(value)),
    );
}

/** What is wrong with the name that somebody signs in with: an e-mail address, a CPF or a CNPJ. */
export function identifierFault(text: string): string {
  if (/[^\d./-]/.test(text)) return wrongEmail;
  const { length } = digitsOf(text);
  if (length <= 11) return length < 11 ? 'CPF Incompleto.' : 'CPF invalido.';
  return length < 14 ? 'CNPJ Incompleto.' : 'CNPJ invalido.';
}
