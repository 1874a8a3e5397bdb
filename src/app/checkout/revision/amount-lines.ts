import type { Cart } from '../../cart/cart.model';
import { discountOf, namesIcms } from '../../cart/cart-totals';
import type { CartSplit } from '../../markets/market.model';
import { roundMoney, takeOff } from '../../shell/widgets/money';
import { numberToBRL } from '../../shell/widgets/number-to-brl.pipe';
import type { OrderDraft } from '../order-draft';
import { productsTotal, type Totals } from '../totals';

interface Priced {
  cart: Pick<Cart, 'total_price' | 'total_st' | 'total_icms' | 'discounts'>;
  market: Parameters<typeof namesIcms>[0];
  split?: Pick<CartSplit, 'total_price'>;
  totals: Totals;
  /** What the wallet pays of the order. */
  wallet?: number;
  delivers: boolean;
}

export interface AmountLine {
  label: string;
  text: string;
  saves?: boolean;
}

/** The lines of an order or a sale that a checkout is putting together. */
export function linesOf(order: OrderDraft): AmountLine[] {
  return amountLines({
    cart: order.cart(),
    market: order.market(),
    split: order.cartSplit(),
    totals: order.totals(),
    wallet: order.viewVender() ? 0 : order.payment.cashbackUsed(),
    // A fee that isn't known yet mustn't read as free. The buyer of a payment link says himself where the goods go.
    delivers:
      order.isDelivery() &&
      order.feeState() === 'known' &&
      order.selectedTypePayment() !== 'link de pagamento',
  });
}

/** What an order's total is made of, and what the wallet pays of it. */
export function amountLines({ cart, market, split, totals, wallet = 0, delivers }: Priced): AmountLine[] {
  const discounts = Array.isArray(cart.discounts) ? cart.discounts : [];
  const coupon = discountOf({
    discounts: discounts.filter((one) => one?.campaign_type === 'DISCOUNT_CUPOM'),
  });
  const products = productsTotal({ ...cart, total_price: (split ?? cart).total_price }, market);
  return [
    { label: 'Total do(s) produto(s)', text: reais(products) },
    savingLine('Cupom', coupon),
    savingLine('Descontos', takeOff(totals.total_discounts, coupon)),
    wallet > 0 && { label: 'Carteira digital:', text: `-${reais(wallet)}` },
    taxLine('Valor total de ST', cart.total_st),
    namesIcms(market) && taxLine('Valor total ICMS', cart.total_icms),
    feeLine('Taxa de serviço', totals.serviceTax),
    (delivers || totals.deliveryTx > 0) && feeLine('Taxa de entrega', totals.deliveryTx),
  ].filter((line) => !!line);
}

/** None where nothing is saved. */
export function savingLine(label: string, amount: number): AmountLine | undefined {
  return amount > 0 ? { label, text: `-${reais(amount)}`, saves: true } : undefined;
}

/** None where nothing is due. */
export function taxLine(label: string, amount: number): AmountLine | undefined {
  return roundMoney(amount) > 0 ? { label, text: reais(roundMoney(amount)) } : undefined;
}

export function feeLine(label: string, fee: number): AmountLine {
  return fee > 0 ? { label, text: reais(fee) } : { label, text: 'Grátis', saves: true };
}

export function reais(amount: number): string {
  return `R$ ${numberToBRL(amount)}`;
}
