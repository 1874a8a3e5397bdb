import { HttpFailure } from '../../shell/core/http-failure';

/** What is said under the current and under the new password; nothing where the server doesn't explain itself. */
export function passwordRefusal(failure: HttpFailure): { current: string[]; next: string[] } {
  if (failure.field('current_password') !== undefined) return { current: ['Senha atual inválida'], next: [] };
  const told: unknown[] = failure.body && typeof failure.body === 'object' ? Object.values(failure.body) : [];
  return { current: [], next: told.flat().filter((line) => typeof line === 'string') };
}
