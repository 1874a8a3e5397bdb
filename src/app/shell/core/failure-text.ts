import { isAnswerLost } from './is-answer-lost';
import { somethingWentWrong } from './toast.service';

export const unansweredText = 'Não recebemos a confirmação. Confira se deu certo antes de tentar novamente.';

/**
 * What the customer reads when a write has failed: `refused`, unless the answer was lost and the server may
 * have carried the write out.
 */
export function failureText(reason: unknown, refused = somethingWentWrong): string {
  return isAnswerLost(reason) ? unansweredText : refused;
}
