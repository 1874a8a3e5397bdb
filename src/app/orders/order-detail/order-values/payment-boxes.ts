import { cardNumber } from '../../../shell/widgets/card-number.pipe';
import { numberToBRL } from '../../../shell/widgets/number-to-brl.pipe';
import { hasPassed, sortedPayments } from '../../order-rules';
import { type Order, type OrderPayment, orderStatus } from '../../order.model';

interface PaymentBox {
  /** A file among the icons. */
  image: string;
  name: string;
  amount: string;
  /** A Pix charge can be opened from here. */
  hasCharge?: boolean;
}

type Paid = Pick<Order, 'payments' | 'history' | 'payed_amount' | 'cashback_used'>;

const plainImage = 'default-image-order.svg';
const brandImages: Partial<Record<string, string>> = { Master: 'mastercard.png', Visa: 'visa.png' };

/** How an order's payments are shown. */
export function paymentBoxes(order: Paid): PaymentBox[] {
  return sortedPayments(order).map((payment) => boxOf(payment, order));
}

function boxOf({ provider, installments, card_last_four, data }: OrderPayment, order: Paid): PaymentBox {
  const paid = paidBesideWallet(order);
  if (provider === 'boleto_borcelo')
    return { image: 'boleto_borcelo.png', name: 'Boleto', amount: reais(paid) };
  if (provider === 'pix') {
    const hasCharge = hasPassed(order, orderStatus.awaitingPayment);
    return { image: 'pix-order.svg', name: 'Pix', amount: installments === 1 ? reais(paid) : '', hasCharge };
  }
  const brand = data?.card_brand;
  if (!brand) {
    const amount = provider === 'cashback' ? order.cashback_used || null : paid;
    return { image: plainImage, name: capitalised(provider), amount: reais(amount) };
  }
  return {
    image: brandImages[brand] ?? plainImage,
    name: [capitalised(brand), cardNumber(card_last_four)].filter(Boolean).join(' '),
    amount:
      installments && paid !== null
        ? `${installments}x ${numberToBRL(paid / installments)} | ${reais(paid)}`
        : '',
  };
}

/** Null when several payments share it: the server tells only the wallet's part. */
function paidBesideWallet({ payments, payed_amount, cashback_used }: Paid): number | null {
  const others = payments.filter(({ provider }) => provider !== 'cashback');
  if (payed_amount === null || others.length > 1) return null;
  return Number((payed_amount - cashback_used).toFixed(2));
}

function reais(amount: number | null): string {
  return amount === null ? '' : `R$\u00a0${numberToBRL(amount)}`;
}

function capitalised(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1).toLowerCase();
}
