import type { User } from './user.model';

/** Under which document the group knows a customer: a company's CNPJ, else the person's CPF. Either has its mask. */
export function documentOf(user?: Pick<User, 'company' | 'cpf'> | null): string | undefined {
  return user?.company?.cnpj || user?.cpf || undefined;
}

/** A document as the servers keep it; eleven zeros stand for everybody without one. */
export function documentDigits(document?: string | null): string {
  return document ? document.replace(/\D/g, '') : '0'.repeat(11);
}
