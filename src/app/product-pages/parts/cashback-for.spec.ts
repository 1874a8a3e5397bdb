/*
 * Tries groups of 3 units that pay 2.50 each. One unit is already promised 2.50, seven pay for two
 * groups, and a maximum of 7 also pays for two, since 7 / 3 is rounded down.
 */
import type { CashbackCampaign } from '../../products/product.model';
import { cashbackFor } from './cashback-for';

it.each([
  { chosen: 1, most: 0, quantity: 3, amount: 2.5 },
  { chosen: 7, most: 0, quantity: 6, amount: 5 },
  { chosen: 6, most: 6, quantity: 6, amount: 5, atMaximum: true },
  { chosen: 10, most: 6, quantity: 6, amount: 5, atMaximum: true },
  { chosen: 9, most: 7, quantity: 7, amount: 5, atMaximum: true },
])('$chosen units, of which $most count, pay $amount back', ({ chosen, most, ...promise }) => {
  const campaign = {
    qnt_minimum: 3,
    cashback_amount_receive: 2.5,
    value_max_document: most,
  } as CashbackCampaign;
  expect(cashbackFor(campaign, chosen)).toEqual({ atMaximum: false, ...promise });
});
