import { takeOff } from '../shell/widgets/money';
import type { PaymentEntry, SavedCard } from './payment.model';

/** A saved card, VR card or Ticket account as a payment. Its amount is settled when the order is sent. */
export function entryOf(method: SavedCard): PaymentEntry {
  const entry = { ...method, paymentId: method.id, amount: 0 };
  return ['vr', 'ticket'].includes(method.provider)
    ? { ...entry, type: 'voucher', installments: 1 }
    : { ...entry, type: 'card' };
}

export function walletEntry(amount: number): PaymentEntry {
  return { amount, provider: 'cashback', installments: 1, type: 'cashback' };
}

/** One instalment also where the store's couldn't be read: a Pix without a number of them is refused. */
export function pixEntry(installments = 1): PaymentEntry {
  return { amount: 0, provider: 'pix', installments, type: 'pix' };
}

export function billetEntry(deadlineId: number, installments?: number): PaymentEntry {
  const provider = 'boleto_borcelo';
  return { amount: 0, provider, installments, type: provider, payment_deadline: String(deadlineId) };
}

/** A list holds one main entry and at most the wallet beside it; a bank slip stands alone. */
export function addPaymentList(list: readonly PaymentEntry[], entry: PaymentEntry): PaymentEntry[] {
  if (entry.type === 'boleto_borcelo') return [entry];
  if (isWallet(entry) && list.some(({ type }) => type === 'boleto_borcelo')) return [...list];
  return [...list.filter((other) => isWallet(other) !== isWallet(entry)), entry];
}

export function walletAmountOf(list: readonly PaymentEntry[]): number {
  return Number(list.find(isWallet)?.amount ?? 0);
}

/** The list to send: the main entry pays what the wallet leaves of the products. Fees are the server's business. */
export function settlePayments(
  list: readonly PaymentEntry[],
  totalPrice: number,
  card: { cvv: string; installments: number },
): PaymentEntry[] {
  const amount = takeOff(totalPrice, walletAmountOf(list));
  return list.map((entry) =>
    isWallet(entry) ? entry : { ...entry, amount, ...(entry.type === 'card' && card) },
  );
}

function isWallet({ type }: PaymentEntry): boolean {
  return type === 'cashback';
}
