import { failureOf } from './http-failure';

/**
 * Whether a write that failed may have been carried out all the same: no answer came, or only a gateway's,
 * above 500. The 500 itself is an answer, with which the servers also refuse a card or a coupon.
 */
export function isAnswerLost(reason: unknown): boolean {
  const { unanswered, status } = failureOf(reason);
  return unanswered || status > 500;
}
