import { isAnswerLost } from './is-answer-lost';
import { somethingWentWrong } from './toast.service';

export const unansweredText = 'Não recebemos a confirmação. Confira se deu certo antes de tentar novamente.';

/** What the customer reads of a write that failed: `refused` only where the server has refused it. */
export function failureText(reason: unknown, refused = somethingWentWrong): string {
  return isAnswerLost(reason) ? unansweredText : refused;
}
