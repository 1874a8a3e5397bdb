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
