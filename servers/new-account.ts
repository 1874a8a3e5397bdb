import { linesOfBusiness, positions } from './world/businesses.ts';
import { type Company, type Person, person, type User } from './world/people.ts';
import { digits } from './world/text.ts';
import type { World } from './world/world.ts';

/** What the registration sends: a person, or the contact of a company. */
export interface NewAccount extends Partial<User> {
  first_name: string;
  last_name: string;
  email: string;
  cpf: string;
  phone: string;
  password: string;
  employment_relationship?: string;
  another_position?: string;
  company: (Company & { core_business: string }) | null;
}

type Errors = Record<string, string[]>;

/** One entry for each field that the servers refuse. */
export function checkNewAccount({ email, cpf, password, company }: NewAccount, world: World): Errors {
  const errors: Errors = {};
  if (world.personKnownAs(email)) errors['email'] = ['Este e-mail já está em uso.'];
  if (!hasCheckDigits(cpf)) errors['cpf'] = ['CPF inválido.'];
  else if (world.personKnownAs(cpf)) errors['cpf'] = ['Este CPF já está em uso.'];
  if (company && !hasCheckDigits(company.cnpj)) errors['cnpj'] = ['CNPJ inválido.'];
  else if (company && world.personKnownAs(company.cnpj)) errors['cnpj'] = ['Este CNPJ já está em uso.'];
  if (password.length < 8) errors['password'] = ['A senha deve ter pelo menos 8 caracteres.'];
  return errors;
}

export function newPerson(account: NewAccount, id: number): Person {
  const { password, employment_relationship, another_position, company, ...contact } = account;
  const position = positions.find((position) => position.id === Number(employment_relationship))?.name ?? '';
  const business = linesOfBusiness.find((line) => line.id === Number(company?.core_business))?.name;
  return person(
    id,
    `${account.first_name} ${account.last_name}`,
    account.cpf,
    {
      ...contact,
      phone_verified: false,
      positions: position === 'Outro' ? (another_position ?? '') : position,
      company: company && { ...company, business: business ?? '' },
    },
    { password },
  );
}

/** CPF or CNPJ: the last two digits are worked out from the others. */
function hasCheckDigits(document: string): boolean {
  const all = digits(document);
  const highestWeight = all.length === 11 ? 11 : 9;
  if (![11, 14].includes(all.length) || new Set(all).size === 1) return false;
  return [2, 1].every((fromEnd) => {
    const head = [...all.slice(0, -fromEnd)].reverse().map(Number);
    const sum = head.reduce((sum, digit, index) => sum + digit * (2 + (index % (highestWeight - 1))), 0);
    const rest = sum % 11;
    return Number(all.at(-fromEnd)) === (rest < 2 ? 0 : 11 - rest);
  });
}
