/** Lower case without accents, to compare names and searches. */
export function plain(text: string): string {
  return text
    .normalize('NFD')
    .replace(/\p{Mark}/gu, '')
    .toLowerCase();
}

/** A document or phone without its mask. */
export function digits(text: string): string {
  return text.replace(/\D/g, '');
}

export function reais(amount: number): string {
  return amount.toLocaleString('pt-BR', { style: 'currency', currency: 'BRL' });
}
