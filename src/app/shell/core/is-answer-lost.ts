import { failureOf } from './http-failure';

/** No answer, or only a gateway's. A 500 is one of the server's own ways to refuse a card or a coupon. */
export function isAnswerLost(reason: unknown): boolean {
  const { unanswered, status } = failureOf(reason);
  return unanswered || status > 500;
}
