import type { DeliveryType } from '../cart/checkout-request.model';

/** A free-shipping campaign's answer, which goes back whole with the order. */
export interface FreeShipping {
  data?: { result?: { benefit_type?: { id?: number }; delivery?: { value?: number | string } } };
}

export interface DeliveryOption {
  value: DeliveryType;
  title: string;
  label: string;
  disabled: boolean;
}

/** Hours as "08:00", or empty. */
export interface DeliveryWindow {
  delivery_starts_at: string;
  delivery_ends_at: string;
  /** The customer takes any hour: the two fields above don't count. */
  notHavehourPreference: boolean;
}

export const typeReceivementList = [
  { index: 0, key: 'deliveryman', label: 'Receber do entregador' },
  { index: 1, key: 'concierge', label: 'Deixar na portaria' },
] as const;

export type Receivement = (typeof typeReceivementList)[number];

/** Whom a partner or a salesperson sells to. */
export interface BuyerContact {
  cellphone: string;
  email: string;
  cpf: string;
  observation: string;
}

/** How a partner's buyer pays: through a link, or in person. */
export type PartnerPayment = 'link' | 'pickup';

export type SalespersonPayment = 'boleto' | 'link de pagamento';
