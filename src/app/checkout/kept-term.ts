import type { PaymentDeadline } from '../account/user.model';

/** The term that was chosen before, if it is still offered; the first one where none was. */
export function keptTerm(terms: PaymentDeadline[], chosen?: PaymentDeadline): PaymentDeadline | undefined {
  return chosen ? terms.find(({ id }) => id === chosen.id) : terms.at(0);
}
