import type { Address } from './location.model';

type StreetParts = Partial<Record<'street' | 'number', string | null>>;

/** "Rua das Mangueiras, 20"; `without` stands where a house has no number. */
export function streetLine({ street, number }: StreetParts, without = ''): string {
  return joined([street, number || without], ', ');
}

/** "Centro, São Luís - MA". */
export function areaLine({ district, city, state }: Pick<Address, 'district' | 'city' | 'state'>): string {
  return joined([joined([district, city], ', '), state], ' - ');
}

/** Only the parts that are there, so that no separator stands alone. */
export function joined(parts: (string | null | undefined)[], separator: string): string {
  return parts.filter((part) => part).join(separator);
}
