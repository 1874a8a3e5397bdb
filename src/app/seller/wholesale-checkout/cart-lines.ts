import type { Cart } from '../../cart/cart.model';
import { discountOf, namesIcms } from '../../cart/cart-totals';
import { type AmountLine, reais, savingLine, taxLine } from '../../checkout/revision/amount-lines';
import { productsTotal } from '../../checkout/totals';
import type { Market } from '../../markets/market.model';

/** The cart's own amounts in the review of a wholesale checkout, which adds its fees. */
export function cartLines(cart: Cart, market: Market): AmountLine[] {
  return [
    { label: 'Total do(s) produto(s)', text: reais(productsTotal(cart, market)) },
    savingLine('Descontos', discountOf(cart)),
    taxLine('Valor total ST', cart.total_st),
    namesIcms(market) && taxLine('Valor total ICMS', cart.total_icms),
  ].filter((line) => !!line);
}
