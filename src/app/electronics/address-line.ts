import { joined, streetLine } from '../location/address-lines';
import type { Address } from '../location/location.model';

/** "Rua das Mangueiras, 20 - Centro - MA, 65000-101". */
export function addressLine(address: Address): string {
  return joined(
    [joined([streetLine(address), address.district, address.state], ' - '), address.zipcode],
    ', ',
  );
}
