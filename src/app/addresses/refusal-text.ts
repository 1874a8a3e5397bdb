import { failureText } from '../shell/core/failure-text';
import { failureOf } from '../shell/core/http-failure';

export const connectionTrouble = 'Houve problemas com sua conexão, tente novamente mais tarde.';

/** Why an address couldn't be added, edited or deleted. */
export function refusalText(reason: unknown, action: 'adicionar' | 'editar' | 'excluir'): string {
  const failure = failureOf(reason);
  const refused = `Não foi possível ${action} esse endereço,Por favor selecione um endereço com`;
  if (failure.detail) return failure.detail;
  if (failure.field('street')) return `${refused} uma rua especificada`;
  if (failure.field('number')) return `${refused} um numero especificado`;
  const address = action === 'adicionar' ? 'novo endereço' : 'esse endereço';
  return failureText(
    failure,
    `Não foi possível ${action} ${address}, tente novamente mais tarde ou contate o suporte.`,
  );
}
