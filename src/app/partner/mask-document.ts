import { documentFormat } from '../shell/form/field-format';

/** A customer's CPF or CNPJ with its dots; nothing where he has none. */
export function maskDocument(digits?: string | number | null): string {
  return documentFormat(String(digits ?? ''), '');
}
