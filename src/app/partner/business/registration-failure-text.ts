import { failureText } from '../../shell/core/failure-text';
import { failureOf } from '../../shell/core/http-failure';

/** What the server holds against the salesperson's code, or else the general words. A 400 or 500 is never quoted. */
export function registrationFailureText(reason: unknown): string {
  const failure = failureOf(reason);
  const told = [400, 500].includes(failure.status) ? [] : [failure.field('rca_user')].flat();
  const refused = told.filter((line) => typeof line === 'string').join(' ');
  return failureText(failure, refused || 'Erro ao cadastrar o estabelecimento');
}
