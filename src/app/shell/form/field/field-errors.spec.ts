import { identifierFault } from './field-errors';

it.each([
  { typed: 'marina@vendaro', says: 'Digite um email válido.' },
  { typed: '100.200.301-6', says: 'CPF Incompleto.' },
  { typed: '10020030168', says: 'CPF invalido.' },
  { typed: '90.100.201/0001-5', says: 'CNPJ Incompleto.' },
  { typed: '90100201000154', says: 'CNPJ invalido.' },
])('says "$says" of $typed', ({ typed, says }) => expect(identifierFault(typed)).toBe(says));
