import { roundMoney, sumOf, takeOff } from '../../shell/widgets/money';
import { numberToBRL } from '../../shell/widgets/number-to-brl.pipe';
import type { CartItem } from '../cart.model';

/** A line's total without the taxes that the cart's totals name on their own. */
export function lineAmount(line: CartItem, isExternalSale: boolean): number {
  const { total_price, st_value, icms_value, quantity } = line;
  return takeOff(total_price, st_value, isExternalSale ? icms_value * quantity : 0);
}

/** What a unit costs in a checkout's review, which may name its ICMS apart: see `namesIcms`. */
export function unitAmount(line: CartItem, isIcmsApart: boolean): number {
  return sumOf(line.price, isIcmsApart ? 0 : line.icms_value);
}

/** What a unit or portion costs, and the tax that comes on top. */
export function priceText(line: CartItem, isExternalSale: boolean): string {
  const { bulk, bulk_portion, icms, internal_st } = line.product;
  const each = numberToBRL(roundMoney(lineAmount(line, isExternalSale && !bulk) / (line.quantity || 1)));
  if (bulk) return `R$ ${each}/${isExternalSale ? 'Kg' : `${bulk_portion}g`}`;
  if (!icms && internal_st) return `R$ ${each}/und | Valor ST: ${internal_st}%`;
  return `R$ ${each}/und |${icms && isExternalSale ? ` Valor ICMS: ${icms}%` : ''}`;
}

/** What a package of an external sale holds; empty where the product comes in none. */
export function packageText({ product: { external_multiple, bulk }, bonus }: CartItem): string {
  if (!(external_multiple > 0) || Array.isArray(bonus)) return '';
  return `${external_multiple} ${bulk ? 'kg' : 'und'}${external_multiple > 1 ? '(s)' : ''}`;
}
