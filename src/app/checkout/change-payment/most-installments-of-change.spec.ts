import { mostInstallmentsOfChange } from './most-installments-of-change';

it.each([
  { total: 100, ofMarket: 10, most: 10 },
  { total: 99.99, ofMarket: 12, most: 3 },
  { total: 150, ofMarket: 9, most: 3 },
  { total: 150, ofMarket: undefined, most: 3 },
  { total: 20.01, ofMarket: 12, most: 3 },
  { total: 20, ofMarket: 12, most: 2 },
])(
  'a card pays $total anew in $most instalments where the store grants $ofMarket',
  ({ total, ofMarket, most }) => {
    expect(mostInstallmentsOfChange(total, ofMarket)['cielo']).toBe(most);
  },
);
