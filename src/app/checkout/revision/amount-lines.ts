import type { Cart } from '../../cart/cart.model';
import type { CartSplit, Market } from '../../markets/market.model';
import { numberToBRL } from '../../shell/widgets/number-to-brl.pipe';
import { discountsOf, less, productsTotal, sumOf, type Totals } from '../totals';

export interface Priced {
  cart: Pick<Cart, 'total_price' | 'total_st' | 'total_icms' | 'discounts'>;
  market: Pick<Market, 'is_external_sale'>;
  split?: Pick<CartSplit, 'total_price'>;
  totals: Totals;
  wallet: number;
  delivers: boolean;
}

export interface AmountLine {
  label: string;
  text: string;
  saves?: boolean;
}

/** What an order's total is made of. */
export function amountLines({ cart, market, split, totals, wallet, delivers }: Priced): AmountLine[] {
  const discounts = Array.isArray(cart.discounts) ? cart.discounts : [];
  const coupon = discountsOf({
    discounts: discounts.filter((one) => one?.campaign_type === 'DISCOUNT_CUPOM'),
  });
  const [campaigns, st] = [less(totals.total_discounts, coupon), sumOf(cart.total_st)];
  const products = productsTotal({ ...cart, total_price: (split ?? cart).total_price }, market);
  return [
    { label: 'Total do(s) produto(s)', text: reais(products) },
    coupon > 0 && { label: 'Cupom', text: `-${reais(coupon)}`, saves: true },
    campaigns > 0 && { label: 'Descontos', text: `-${reais(campaigns)}`, saves: true },
    wallet > 0 && { label: 'Carteira digital:', text: `-${reais(wallet)}` },
    st > 0 && { label: 'Valor total de ST', text: reais(st) },
    feeLine('Taxa de serviço', totals.serviceTax),
    delivers && feeLine('Taxa de entrega', totals.deliveryTx),
  ].filter((line) => !!line);
}

function feeLine(label: string, fee: number): AmountLine {
  return fee > 0 ? { label, text: reais(fee) } : { label, text: 'Grátis', saves: true };
}

function reais(amount: number): string {
  return `R$ ${numberToBRL(amount)}`;
}
