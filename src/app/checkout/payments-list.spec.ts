import type { SavedCard } from './payment.model';
import { addPaymentList, billetEntry, entryOf, pixEntry, settlePayments, walletEntry } from './payments-list';

const saved = (id: number, provider: string) => entryOf({ id, provider } as SavedCard);
const entries = {
  card: saved(1, 'cielo'),
  other: saved(2, 'quelvi'),
  ticket: saved(3, 'ticket'),
  pix: pixEntry(1),
  slip: billetEntry(7),
  wallet: walletEntry(33.33),
};
type Name = keyof typeof entries;
const listOf = (names: string) => names.split(' ').map((name) => entries[name as Name]);

it.each([
  ['card wallet', 'card wallet'],
  ['card wallet pix', 'wallet pix'],
  ['wallet card other', 'wallet other'],
  ['pix ticket', 'ticket'],
  ['card wallet slip', 'slip'],
  ['slip wallet', 'slip'],
  ['slip card', 'card'],
])('adding %s leaves %s', (added, left) => {
  expect(listOf(added).reduce(addPaymentList, [])).toEqual(listOf(left));
});

it('settles the main entry to the cent, and gives the code to a card alone', () => {
  const settled = (names: string) => settlePayments(listOf(names), 100.1, { cvv: '123', installments: 3 });
  expect(settled('card wallet')).toEqual([
    { id: 1, provider: 'cielo', type: 'card', paymentId: 1, amount: 66.77, cvv: '123', installments: 3 },
    entries.wallet,
  ]);
  expect(settled('ticket')).toEqual([
    { id: 3, provider: 'ticket', type: 'voucher', paymentId: 3, amount: 100.1, installments: 1 },
  ]);
});
