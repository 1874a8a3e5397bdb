import type { SavedCard } from '../../checkout/payment.model';

export type PaymentKind = 'credit-card' | 'vr-card' | 'ticket';

interface PaymentGroup {
  kind: PaymentKind;
  title: string;
  cards: SavedCard[];
}

/** In the server's order, except that the main credit card comes first. */
export function paymentGroups(cards: SavedCard[]): PaymentGroup[] {
  const credit = cards.filter(({ provider }) => provider !== 'vr' && provider !== 'ticket');
  return [
    {
      kind: 'credit-card',
      title: 'Cartão de crédito',
      cards: credit.sort((a, b) => Number(!!b.default) - Number(!!a.default)),
    },
    { kind: 'vr-card', title: 'Vale refeição', cards: cards.filter(({ provider }) => provider === 'vr') },
    {
      kind: 'ticket',
      title: 'Vale alimentação',
      cards: cards.filter(({ provider }) => provider === 'ticket'),
    },
  ];
}
