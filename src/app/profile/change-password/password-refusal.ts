import { HttpFailure } from '../../shell/core/http-failure';

/**
 * The texts under the current and the new password once the server has refused a change. There are none where it gives
 * no reason.
 */
export function passwordRefusal(failure: HttpFailure): { current: string[]; next: string[] } {
  if (failure.field('current_password') !== undefined) return { current: ['Senha atual inválida'], next: [] };
  const reasons: unknown[] =
    failure.body && typeof failure.body === 'object' ? Object.values(failure.body) : [];
  return { current: [], next: reasons.flat().filter((reason) => typeof reason === 'string') };
}
