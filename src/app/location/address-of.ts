import { recordsOf, storedRecordOf } from '../shell/core/records-of';
import type { Fields } from '../shell/core/settled';
import type { Address } from './location.model';

const shown: Fields<Address> = {
  texts: ['street', 'number', 'complement', 'district', 'city', 'state', 'zipcode', 'nickname'],
  flags: ['default'],
  records: { within_range: { texts: ['msg'], flags: ['allowed'] } },
};

/** Null for what is no address. */
export function addressOf(answer: unknown): Address | null {
  return storedRecordOf<Address>(answer, 'id', shown);
}

export function addressesOf(list: unknown): Address[] {
  return recordsOf<Address>(list, 'id', shown);
}
