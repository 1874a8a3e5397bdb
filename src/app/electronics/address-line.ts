import { joined, streetLine } from '../location/address-lines';

export type AddressParts = Partial<
  Record<'street' | 'number' | 'district' | 'state' | 'zipcode', string | null>
>;

/** "Rua das Mangueiras, 20 - Centro - MA, 65000-101". */
export function addressLine(address: AddressParts): string {
  return joined(
    [joined([streetLine(address), address.district, address.state], ' - '), address.zipcode],
    ', ',
  );
}
