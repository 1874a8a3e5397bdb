import type { SalespersonPayment } from '../order.model';
import type { WayStep } from '../step-bar.component';

export type CheckoutStep =
  'delivery' | 'payment' | 'billet' | 'revision' | 'seller-billet' | 'seller-revision';

const payment: WayStep = { label: 'pagamento', icon: 'card-outline' };
const revision: WayStep = { label: 'revisão', icon: 'document-text-outline' };

export const stations: Record<CheckoutStep, WayStep> = {
  delivery: { label: 'entrega', icon: 'cube-outline' },
  payment,
  billet: payment,
  'seller-billet': payment,
  revision,
  'seller-revision': revision,
};

export const titles: Record<CheckoutStep, string> = {
  delivery: 'Entrega',
  payment: 'Pagamento',
  billet: 'Pagamento',
  'seller-billet': 'Pagamento',
  revision: 'Revisão',
  'seller-revision': 'Revisão',
};

/** The steps that somebody walks, in their order. A buyer who pays later skips the payment. */
export function stepsFor(who: { sells: boolean; salespersonPayment?: SalespersonPayment }): CheckoutStep[] {
  if (who.salespersonPayment === 'boleto') return ['delivery', 'seller-billet', 'seller-revision'];
  if (who.salespersonPayment) return ['delivery', 'seller-revision'];
  return who.sells ? ['delivery', 'revision'] : ['delivery', 'payment', 'revision'];
}
