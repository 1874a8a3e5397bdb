import { failureText } from '../../shell/core/failure-text';
import { failureOf, type HttpFailure } from '../../shell/core/http-failure';

/** Why a business wasn't registered: in the server's own words where it refuses the salesperson's code. */
export function registrationFailureText(reason: unknown): string {
  const failure = failureOf(reason);
  return failureText(failure, codeRefusal(failure) || 'Erro ao cadastrar o estabelecimento');
}

function codeRefusal(failure: HttpFailure): string {
  // A status of 400 or 500 gets the general text, whatever the answer says of the code.
  if ([400, 500].includes(failure.status)) return '';
  const lines = [failure.field('rca_user')].flat();
  return lines.filter((line) => typeof line === 'string').join(' ');
}
