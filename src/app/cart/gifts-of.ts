import { innerRecordsOf } from '../shell/core/records-of';
import type { CartItem, Gift } from './cart.model';

export function giftsOf({ bonus }: CartItem): Gift[] {
  return innerRecordsOf<Gift>(bonus, { texts: ['image', 'name'], numbers: ['quantity'] });
}
