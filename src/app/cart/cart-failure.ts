import { capTexts } from '../products/quantity-rules';
import { failureOf, type HttpFailure } from '../shell/core/http-failure';

/** A change of a cart failed. Its `message` is for the customer, once the carts certainly lack the change. */
export class CartFailure extends Error {
  static ofAdd(cause?: unknown): CartFailure {
    const text = `Ops! Erro ao adicionar produto no carrinho,\n${' '.repeat(10)}tente novamente mais tarde.`;
    const hasRunOut = failureOf(cause).detail === 'Produto sem estoque';
    return new CartFailure(hasRunOut ? capTexts.stock : text, { cause });
  }

  static ofUpdate(cause?: unknown): CartFailure {
    const { detail } = failureOf(cause);
    const text = detail ? `Ops! ${detail}.` : 'Ops! Não foi possível atualizar o carrinho, tente novamente.';
    return new CartFailure(text, { cause });
  }
}

/** For a `catch` around a change: why its request failed. */
export function requestFailureOf(reason: unknown): HttpFailure {
  return failureOf(reason instanceof CartFailure ? reason.cause : reason);
}
