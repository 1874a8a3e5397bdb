export interface SavedCard {
  id: number;
  brand: string;
  nickname: string | null;
  /** Only the last four digits are kept; a Ticket account has none. */
  card_number?: string;
  provider: 'cielo' | 'quelvi' | 'vr' | 'ticket';
  is_vr: boolean;
  default: boolean;
  token: string;
  bin_number?: string;
  ticket_refresh_token?: string;
}

export function creditCard(id: number, brand: 'Visa' | 'Master' | 'Elo', isDefault = false): SavedCard {
  return {
    id,
    brand,
    nickname: null,
    card_number: `**** **** **** ${String(id).padStart(4, '0')}`,
    provider: 'cielo',
    is_vr: false,
    default: isDefault,
    token: `demo-card-${id}`,
  };
}

export function vrCard(id: number): SavedCard {
  return { ...creditCard(id, 'Elo'), brand: 'Vr', provider: 'vr', is_vr: true, bin_number: '600000' };
}

export function ticketCard(id: number): SavedCard {
  return {
    ...creditCard(id, 'Elo'),
    brand: 'ticket',
    provider: 'ticket',
    card_number: undefined,
    ticket_refresh_token: `demo-refresh-${id}`,
  };
}
