/*
 * Checks the order of cards inside each group and where an unknown kind of card ends up.
 */
import type { SavedCard } from '../../checkout/payment.model';
import { paymentGroups } from './payment-groups';

it('lists an unknown kind among the credit cards, and puts the main one first only there', () => {
  const providers = ['cielo', 'vr', 'new', 'ticket', 'quelvi', 'vr'];
  // Ids are positions; 4 and 5 are both main.
  const cards = providers.map((provider, id) => ({ id, provider, default: id >= 4 }) as SavedCard);
  expect(paymentGroups(cards).map((group) => group.cards.map(({ id }) => id))).toEqual([
    [4, 0, 2],
    [1, 5],
    [3],
  ]);
});
