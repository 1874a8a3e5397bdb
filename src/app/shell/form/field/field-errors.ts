import type { AbstractControl } from '@angular/forms';

type Line = string | ((error: Record<string, number>) => string);

const lines: Record<string, Line> = {
  minlength: ({ actualLength, requiredLength }) =>
    `O campo contém ${actualLength} de ${requiredLength} obrigatórios.`,
  cnpjInvalido: 'CNPJ inválido.',
  cpfInvalido: 'CPF inválido.',
  email: 'Digite um email válido.',
  cannotContainSpace: 'Retire os espaços em branco no início ou fim do email.',
};

/** What is wrong with a field that the customer has left, a line for each fault. */
export function fieldErrors({ errors, touched }: AbstractControl, required = 'Campo obrigatório.'): string[] {
  if (!errors || !touched) return [];
  return Object.entries<Line>({ required, ...lines })
    .filter(([key]) => key in errors)
    .map(([key, line]) => (typeof line === 'string' ? line : line(errors[key] as Record<string, number>)));
}
