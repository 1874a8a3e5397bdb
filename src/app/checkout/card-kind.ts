import type { CardKind, SavedCard } from './payment.model';

export function cardKindOf({ provider }: Pick<SavedCard, 'provider'>): CardKind {
  if (provider === 'vr') return 'vr-card';
  return provider === 'ticket' ? 'ticket' : 'credit-card';
}
