/** Why the server refused what the customer wanted to do with an address. */
export function refusalText(failure: unknown, action: 'adicionar' | 'editar' | 'excluir'): string {
  const { detail, street, number } = (failure ?? {}) as Record<string, unknown>;
  const refused = `Não foi possível ${action} esse endereço,Por favor selecione um endereço com`;
  if (typeof detail === 'string' && detail) return detail;
  if (street) return `${refused} uma rua especificada`;
  if (number) return `${refused} um numero especificado`;
  const address = action === 'adicionar' ? 'novo endereço' : 'esse endereço';
  return `Não foi possível ${action} ${address}, tente novamente mais tarde ou contate o suporte.`;
}
