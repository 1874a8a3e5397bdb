/** A card or voucher that the customer keeps for his next purchases. */
export interface SavedCard {
  id: number;
  brand: string;
  nickname: string | null;
  /** With all but the last digits hidden. */
  card_number?: string;
  provider: string;
  is_vr: boolean;
  default: boolean;
  token: string;
  bin_number?: string;
  ticket_refresh_token?: string;
}

/** One part of how an order is paid; a card's or voucher's own fields go along. */
export type PaymentEntry = Partial<SavedCard> & {
  type?: string;
  provider: string;
  amount: number | string;
  installments?: number;
  paymentId?: number;
  cvv?: string;
  payment_deadline?: string | number;
};

/** The tiles of the payment step. The wallet is no kind: it goes beside one. */
export type PaymentKind = 'credit-card' | 'pix' | 'voucher' | 'boleto_borcelo' | 'ticket';

/** A provider that a store accepts. */
export interface PaymentOption {
  provider: string;
}

/** The most instalments by provider. A provider that the store doesn't take is missing. */
export type MostInstallments = Partial<Record<string, number>>;

export interface InstallmentOption {
  number: number;
  display: string;
}

export interface NewCreditCard {
  customer_name: string;
  document: string;
  card_number: string;
  cvv: string;
  default: boolean;
  expiration_date: string;
  holder: string;
  nickname: string;
  security_code: string;
}

/** A VR card or a Ticket account, known by the token of its own service. */
export type NewVoucher = Omit<SavedCard, 'id' | 'nickname'> & { nickname?: string };

/** What the card list shows, and what can be added to it. */
export type CardKind = 'credit-card' | 'vr-card' | 'ticket';

export const cardFailedText = 'Não foi possível adicionar o cartão. Tente novamente.';

export const paymentFailedText =
  'Houve um problema ao tentar efetuar o pagamento, verifique as informações de pagamento';
