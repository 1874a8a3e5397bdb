import type { HttpFailure } from '../shell/core/http-failure';

/** No answer, or only a gateway's. A 500 is one of the server's own ways to refuse a card or a coupon. */
export function isAnswerLost({ unanswered, status }: HttpFailure): boolean {
  return unanswered || status > 500;
}
