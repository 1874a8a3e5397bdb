import { failureOf } from './http-failure';
import { isAnswerLost } from './is-answer-lost';

/** Whether the server has said no to a write. One of which nothing came for another reason may be sent again. */
export function isRefusal(reason: unknown): boolean {
  return !isAnswerLost(reason) && failureOf(reason).status !== 0;
}
