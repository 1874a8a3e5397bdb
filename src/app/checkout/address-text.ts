import { joined } from '../location/address-lines';
import type { Address } from '../location/location.model';

/** "Rua das Mangueiras - 20, Centro, São Luís/MA". */
export function addressText({ street, number, district, city, state }: Address): string {
  return joined([joined([street, number], ' - '), district, joined([city, state], '/')], ', ');
}
