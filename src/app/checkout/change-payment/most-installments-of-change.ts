import type { MostInstallments } from '../payment.model';

/** The server isn't asked when an order is paid anew: the products' total decides. */
export function mostInstallmentsOfChange(totalPrice: number, ofMarket = 0): MostInstallments {
  const usual = totalPrice <= 20 ? 2 : 3;
  return { cielo: totalPrice >= 100 && ofMarket > 9 ? ofMarket : usual, pix: 1, vr: 1 };
}
