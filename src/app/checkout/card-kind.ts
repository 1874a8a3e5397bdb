import type { CardKind, SavedCard } from './payment.model';

const kinds: Partial<Record<string, CardKind>> = {
  cielo: 'credit-card',
  quelvi: 'credit-card',
  vr: 'vr-card',
  ticket: 'ticket',
};

/** Undefined for a kind that the app doesn't know yet: no checkout charges it as a credit card. */
export function cardKindOf({ provider }: Pick<SavedCard, 'provider'>): CardKind | undefined {
  return kinds[provider];
}
