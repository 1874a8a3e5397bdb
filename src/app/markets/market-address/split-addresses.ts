import type { Address } from '../../location/location.model';

/** The address to offer first, the default one or else the last, and the others. */
export function splitAddresses(addresses: readonly Address[]): { first?: Address; others: Address[] } {
  const first = addresses.find((address) => address.default) ?? addresses.at(-1);
  return { first, others: addresses.filter((address) => address !== first) };
}
