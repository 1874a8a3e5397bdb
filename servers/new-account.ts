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
  return person(id, `${account.first_name} ${account.last_name}`, account.cpf, {
    user: {
      ...contact,
      phone_verified: false,
      positions: position === 'Outro' ? (another_position ?? '') : position,
      company: company && { ...company, business: business ?? '' },
    },
    password,
  });
}

/** Of a CPF or CNPJ the last two digits are worked out from those before them. */
function hasCheckDigits(document: string): boolean {
  const all = digits(document);
  if (![11, 14].includes(all.length) || new Set(all).size === 1) return false;
  return all.at(-2) === checkDigit(all.slice(0, -2)) && all.at(-1) === checkDigit(all.slice(0, -1));
}

/** Each digit counts 2, 3 and so on from the right: up to 11 in a CPF, in a CNPJ up to 9 and then from 2 again. */
function checkDigit(head: string): string {
  const highestWeight = head.length <= 10 ? 11 : 9;
  const values = Array.from(head, Number).reverse();
  const rest =
    values.reduce((total, digit, index) => total + digit * (2 + (index % (highestWeight - 1))), 0) % 11;
  return String(rest < 2 ? 0 : 11 - rest);
}
