import { demandFields, type Fields, filled, flag, like, oneOf, optional, text } from './demand.ts';
import { Refusal } from './refusal.ts';
import { digits } from './text.ts';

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

/** What the app sends to save a card: a credit card as it was typed, or the token of a meal voucher. */
export type NewCard = Partial<Omit<SavedCard, 'id'>>;

/** The fields of a new card, by its kind. */
const fieldsOf: Record<'credit' | 'vr' | 'ticket', Fields> = {
  credit: {
    customer_name: filled,
    document: like(/^(\d{11}|\d{14})$/),
    card_number: like(/^\d{4}( \d{1,4}){3,4}$/),
    cvv: oneOf(''),
    default: flag,
    expiration_date: like(/^(0[1-9]|1[0-2])\/\d\d$/),
    holder: filled,
    nickname: optional(text),
    security_code: oneOf(''),
  },
  vr: {
    card_number: like(/^(\*{4} ){3}\d{4}$/),
    token: filled,
    bin_number: like(/^\d{6}$/),
    default: flag,
    brand: oneOf('Vr'),
    provider: oneOf('vr'),
    is_vr: oneOf(true),
    nickname: optional(text),
  },
  ticket: {
    brand: oneOf('ticket'),
    default: oneOf(false),
    token: filled,
    ticket_refresh_token: filled,
    is_vr: oneOf(false),
    provider: oneOf('ticket'),
  },
};

/** By the first digit of the number. Every other card is an Elo. */
const brands: Partial<Record<string, string>> = { 4: 'Visa', 5: 'Master', 6: 'quelvi' };

export function cardFrom(body: NewCard, id: number): SavedCard {
  const kind = body.provider === 'vr' || body.provider === 'ticket' ? body.provider : 'credit';
  demandFields(body, fieldsOf[kind]);
  const nickname = body.nickname?.trim() ? body.nickname : null;
  if (kind !== 'credit') return { ...(body as Omit<SavedCard, 'id'>), id, nickname };

  const number = digits(body.card_number ?? '');
  if (!hasRightCheckDigit(number)) throw new Refusal(400, { non_field_errors: ['Cartão inválido.'] });
  const brand = brands[number[0]] ?? 'Elo';
  return {
    ...creditCard(id, 'Elo', body.default),
    brand,
    nickname,
    card_number: `**** **** **** ${number.slice(-4)}`,
    provider: brand === 'quelvi' ? 'quelvi' : 'cielo',
  };
}

/** Every second digit, from the right, is doubled. Then the digits of all these numbers add up to a multiple of ten. */
export function hasRightCheckDigit(number: string): boolean {
  let total = 0;
  for (const [place, digit] of Array.from(number, Number).reverse().entries()) {
    const value = place % 2 === 0 ? digit : digit * 2;
    total += value > 9 ? value - 9 : value;
  }
  return total % 10 === 0;
}
