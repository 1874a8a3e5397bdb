import { cardKindOf } from '../../checkout/card-kind';
import type { CardKind, SavedCard } from '../../checkout/payment.model';

interface PaymentGroup {
  kind: CardKind;
  title: string;
  cards: SavedCard[];
}

/**
 * In the server's order, except that the main credit card comes first. A method of an unknown kind stands among the
 * credit cards, so that the customer can delete it.
 */
export function paymentGroups(cards: SavedCard[]): PaymentGroup[] {
  const ofKind = (kind: CardKind) => cards.filter((card) => (cardKindOf(card) ?? 'credit-card') === kind);
  return [
    {
      kind: 'credit-card',
      title: 'Cartão de crédito',
      cards: ofKind('credit-card').sort((a, b) => Number(!!b.default) - Number(!!a.default)),
    },
    { kind: 'vr-card', title: 'Vale refeição', cards: ofKind('vr-card') },
    {
      kind: 'ticket',
      title: 'Vale alimentação',
      cards: ofKind('ticket'),
    },
  ];
}
