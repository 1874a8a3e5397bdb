/*
 * Runs `checkoutResume` on packages cut down to the fields it reads, and compares the formatted
 * amounts, or undefined where a fee is missing.
 */
import { checkoutResume } from './checkout-resume';
import type { CartPackage } from './electronics.model';

const delivered = { delivery_type: 'delivery', total_additionals: 20, total_discounts: 5 } as CartPackage;
const pickedUp = { delivery_type: 'pickup', total_additionals: 0, total_discounts: 0 } as CartPackage;
const offer = (fee: number) =>
  ({ delivery: { delivery_data: { content: { delivery_tax: fee } } } }) as CartPackage['market_delivery'];

// In the second case 100 + 9.90 + 20 - 5 gives 124.90, and the 50 of the picked-up package stays
// out of both taxes and total.
it.each([
  { packages: [], amounts: ['100.00', '0.00', '0.00', '0.00', '100.00'] },
  {
    // What a picked-up package would cost to deliver doesn't count.
    packages: [
      { ...delivered, market_delivery: offer(9.9) },
      { ...pickedUp, market_delivery: offer(50) },
    ],
    amounts: ['100.00', '9.90', '20.00', '5.00', '124.90'],
  },
  { packages: [delivered], amounts: undefined },
  {
    packages: [{ ...delivered, market_delivery: { delivery: {}, pickup: { options: [] } } }],
    amounts: undefined,
  },
])('$packages.length packages: $amounts', ({ packages, amounts }) => {
  const resume = checkoutResume(packages, { total_price: 100 });
  // The empty object keeps the destructuring from throwing when there is no resume; `resume &&`
  // below then compares undefined itself.
  const { total_order, taxes, services, discounts, total_price } = resume ?? {};
  expect(resume && [total_order, taxes, services, discounts, total_price]).toEqual(amounts);
});

// In plain floating point 0.3 - 0.1 - 0.2 is about -2.8e-17, which `toFixed(2)` would print as
// "-0.00".
it('leaves out what is paid, without binary dust', () => {
  const paid = [0.1, 0.2].map((total_price) => ({ total_price }) as CartPackage);
  expect(checkoutResume([], { total_price: 0.3 }, paid)).toMatchObject({
    total_order: '0.00',
    total_price: '0.00',
  });
});
