import type { Address } from '../../location/location.model';

/** An address as one line: "Rua das Mangueiras, 12 - Centro, São Luís - MA". */
export function addressLine(address: Address): string {
  const { street, number, district, city, state } = address;
  const house = [street, number].filter(Boolean).join(', ');
  const place = [city, state].filter(Boolean).join(' - ');
  return [[house, district].filter(Boolean).join(' - '), place].filter(Boolean).join(', ');
}
