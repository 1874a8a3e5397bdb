import type { CreditLimit } from '../../account/user.model';
import { digitsOf } from '../../shell/form/field-format';
import { roundMoney } from '../../shell/widgets/money';

/** The total, after its discounts, may use up the free credit to the last cent. */
export function coversTotal(credit: Pick<CreditLimit, 'tolerance_limit'>, total: number): boolean {
  return roundMoney(total) <= roundMoney(credit.tolerance_limit);
}

/** What the back office says of the customer's account, whatever the total. */
export function isInGoodStanding(credit?: CreditLimit | null): boolean {
  return (
    !!credit?.is_active && credit.description !== 'Cliente sem limite!' && roundMoney(credit.balance) >= 0
  );
}

/** "65000-101" */
export function cepMask(text: string): string {
  return digitsOf(text)
    .slice(0, 8)
    .replace(/^(\d{5})(\d{2,})/, '$1-$2');
}
