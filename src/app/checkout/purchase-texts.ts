import type { HttpFailure } from '../shell/core/http-failure';
import type { Order } from '../orders/order.model';
import { numberToBRL } from '../shell/widgets/number-to-brl.pipe';
import type { Objection } from './confirmation';
import type { Ordering } from './confirmed-carts';
import { paymentFailedText } from './payment.model';
import type { Purchase } from './purchase.service';

export const unconfirmedText =
  'Não sabemos se o pedido foi feito. Confira em Meus pedidos antes de fazer outro.';
const unconfirmedSaleText = 'Não sabemos se a venda foi feita. Confirme de novo: ela não será duplicada.';
/** The app that starts anew no longer knows what was confirmed. */
const unheardSaleText = 'Não sabemos se a venda foi feita. Confira o carrinho antes de vender de novo.';
const placedText = 'Pedido realizado com sucesso! Acompanhe em Meus pedidos.';
const placedSaleText = 'Venda realizada com sucesso!';
export const pixPlacedText = 'Pedido realizado! Pague o Pix em Meus pedidos.';
export const calledOffText =
  'Este pedido foi cancelado ou expirou. Para comprar os produtos, abra-o em Meus pedidos e toque em "Comprar novamente".';
const calledOffSaleText =
  'Esta venda foi cancelada ou expirou. Para vender os produtos, monte um novo carrinho.';
const notOrderedText = 'O pedido não foi feito. Tente novamente.';
export const uncheckedText = 'Nada foi enviado: não conseguimos conferir o valor. Tente novamente.';

/** How a purchase ends without an order that stands. */
type Ending =
  Extract<Ordering<never>, { outcome: 'failed' | 'unknown' }> | { outcome: 'called off'; orderId: number };

export function endingTextOf<T>(ending: Ending, purchase: Purchase<T>): string {
  if (ending.outcome === 'failed') return failureText(ending.failure, purchase);
  if (ending.outcome === 'unknown') return unconfirmedTextOf(purchase);
  return purchase.isUnlisted ? calledOffSaleText : calledOffText;
}

function failureText<T>({ detail, status }: HttpFailure, purchase: Purchase<T>): string {
  if (status === 0) return undoneTextOf(purchase);
  return detail ?? purchase.failedText ?? paymentFailedText;
}

export function undoneTextOf<T>({ undoneText }: Purchase<T>): string {
  return undoneText ?? notOrderedText;
}

export function placedTextOf<T>({ placedText: text, isUnlisted }: Purchase<T>): string {
  return text || (isUnlisted ? placedSaleText : placedText);
}

export function unconfirmedTextOf<T>({ unconfirmedText: text, isUnlisted }: Purchase<T>): string {
  return text ?? (isUnlisted ? unconfirmedSaleText : unconfirmedText);
}

/** The same after a new start of the app. */
export function unheardTextOf<T>(purchase: Purchase<T>): string {
  return purchase.isUnlisted ? unheardSaleText : unconfirmedTextOf(purchase);
}

/** It may be the order of another tap or phone, paid and delivered in another way than the screen has said. */
export function foundTextOf<T>(order: Order, { isNewPayment, isUnlisted }: Purchase<T>): string {
  if (isNewPayment) return 'O pagamento do pedido foi atualizado. Confira-o em Meus pedidos.';
  const amount = order.payed_amount ?? order.total_price_with_tax;
  const total = numberToBRL(amount);
  return isUnlisted
    ? `Venda feita.${amount ? ` Total: R$ ${total}.` : ''} Confira com o cliente o pagamento e a entrega.`
    : `Pedido feito. Total: R$ ${total}. Confira o pagamento e a entrega em Meus pedidos.`;
}

export function changeText({ total, hasNewCommission }: Extract<Objection, { why: 'changed' }>): string {
  if (total !== undefined)
    return `O total do pedido mudou para R$ ${numberToBRL(total)}. Confira e confirme novamente.`;
  // Its amount may be hidden on the screen.
  if (hasNewCommission) return 'Sua comissão nesta venda mudou. Confira antes de confirmar.';
  return 'O pedido mudou. Confira antes de confirmar.';
}
