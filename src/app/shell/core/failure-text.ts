import { isAnswerLost } from './is-answer-lost';
import { somethingWentWrong } from './toast.service';

export const unansweredText = 'Não sabemos se deu certo. Confira antes de tentar de novo.';

/** Something can't be done for the moment. Its `message` tells the customer why, whatever he has tried. */
export class Hindrance extends Error {}

/**
 * What the customer reads when a write has failed: `refused`, unless the answer was lost and the server may
 * have carried the write out, or it was hindered.
 */
export function failureText(reason: unknown, refused = somethingWentWrong): string {
  if (reason instanceof Hindrance) return reason.message;
  return isAnswerLost(reason) ? unansweredText : refused;
}
