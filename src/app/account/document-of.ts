import type { User } from './user.model';

/** Under which document the group knows a customer: a company's CNPJ, else the person's CPF. Either has its mask. */
export function documentOf(user?: Pick<User, 'company' | 'cpf'> | null): string | undefined {
  return [user?.company?.cnpj, user?.cpf].find((document) => document) ?? undefined;
}
