import type { SavedCard } from './cards.ts';
import type { CartRecord } from './cart-record.ts';
import { freeCredit, paymentTerms } from './credit.ts';
import { demand } from './demand.ts';
import { cents, sum } from './items.ts';
import type { OrderPayment } from './order-record.ts';
import { type Payment, plainPayment } from './orders.ts';
import type { Person } from './people.ts';
import type { Store } from './stores.ts';
import type { World } from './world.ts';

/** One entry of the `payments` that the app sends. A card or voucher comes with the fields of its saved record. */
interface PaymentEntry {
  type?: string;
  provider?: string;
  amount?: number | string;
  installments?: number;
  id?: number;
  paymentId?: number;
  token?: string;
  cvv?: string;
  payment_deadline?: string | number;
}

/** What is to be paid, by whom and where. */
export interface Bill {
  world: World;
  person: Person;
  store: Store;
  cart: CartRecord;
  /** After discounts, with fees. */
  total: number;
  /** What the wallet can pay. */
  wallet: number;
  /** The most instalments of a credit card. */
  installments: number;
}

/** The one product that can't be bought by card. */
const skuWithoutCard = '10144';

/** The most instalments that each provider offers in a store; undefined for one that it doesn't offer. */
export function installmentsOf(store: Store, total: number, items: { sku: string }[]) {
  return {
    cielo: items.some(({ sku }) => sku === skuWithoutCard) ? undefined : cardInstallments(store, total),
    vr: 1,
    pix: 1,
    boleto_borcelo: store.takes_bank_slips ? 1 : undefined,
    retirada: store.c2c_has_seller_commission ? 1 : undefined,
  };
}

function cardInstallments(store: Store, total: number): number {
  if (total < 50) return 1;
  return total < 100 ? 3 : store.installments;
}

/** The most instalments of a card when an order is paid in another way. They go by thresholds of their own. */
export function installmentsOfChange(store: Store, total: number): number {
  if (total >= 100 && store.installments > 9) return store.installments;
  return total <= 20 ? 2 : 3;
}

/** Somebody pays for himself: in one way, and perhaps a part from his wallet. Together they cover the products. */
export function checkPayments(bill: Bill, payments: unknown): Payment {
  const entries = entriesOf(payments);
  const wallets = entries.filter(({ provider }) => provider === 'cashback');
  const mains = entries.filter(({ provider }) => provider !== 'cashback');
  demand(mains.length === 1 && wallets.length <= 1, 'Informe uma forma de pagamento');
  demandAmount(sum(entries, amountOf), bill.cart.total_price);
  const wallet = sum(wallets, amountOf);
  demand(
    wallets.every(({ type, installments }) => type === 'cashback' && installments === 1),
    'Pagamento com saldo inválido',
  );
  demand(wallet <= bill.wallet, 'Saldo insuficiente');

  const [main] = mains;
  if (main.type === 'boleto_borcelo') {
    demand(wallets.length === 0, 'O boleto não pode ser combinado com o saldo');
    return checkBankSlip(bill, main, bill.person.user.id_bxcore ?? '');
  }
  if (main.type === 'pix') {
    demand(main.provider === 'pix' && accepts(bill.store, 'pix'), notAccepted);
    demand(main.installments === 1, wrongInstallments);
    return { main: plainPayment('pix'), pending: true, wallet };
  }
  return { main: checkCard(bill, main), pending: false, wallet };
}

interface PaymentTerm {
  id: number;
  idAgente: number;
}

/** A bank slip on the credit of the customer with this code. */
export function checkBankSlip(bill: Bill, entry: PaymentEntry, customer: string): Payment {
  const { installments = 1, payment_deadline } = entry;
  demand(entry.provider === 'boleto_borcelo' && entry.type === 'boleto_borcelo', notAccepted);
  const isChosen = ({ id, idAgente }: PaymentTerm) => {
    // The checkout of a distribution centre names the term by both of its ids, every other one by `id` as text.
    if (bill.store.is_distribution_center) return installments === id && payment_deadline === idAgente;
    return installments === 1 && payment_deadline === String(id);
  };
  return onCredit({ ...bill, total: Math.max(bill.total, amountOf(entry)) }, customer, isChosen);
}

/** A bank slip on a customer's credit. `isChosen` tells which of the store's payment terms he has chosen. */
export function onCredit(
  { world, store, cart, total }: Bill,
  customer: string,
  isChosen: (term: PaymentTerm) => boolean,
): Payment {
  demand(store.takes_bank_slips, notAccepted);
  const terms = paymentTerms(store.external_code, cart.products_lines_ids);
  demand(terms.some(isChosen), 'Prazo de pagamento inválido');
  demand(total <= freeCredit(world.credits[customer]), 'Limite de crédito insuficiente');
  return { main: plainPayment('boleto_borcelo'), pending: false, creditOf: customer };
}

/** The payment of a sale: a single entry, of exactly this amount. */
export function soleEntry(payments: unknown, amount: number): PaymentEntry {
  const entries = entriesOf(payments);
  demand(entries.length === 1, 'Informe uma forma de pagamento');
  demandAmount(amountOf(entries[0]), amount);
  return entries[0];
}

export function cardPayment({ provider, card_number, brand }: SavedCard, installments: number): OrderPayment {
  return {
    provider,
    installments,
    card_last_four: card_number?.slice(-4) ?? null,
    data: { card_brand: brand },
  };
}

export const notAccepted = 'Forma de pagamento não aceita';
const wrongInstallments = 'Número de parcelas inválido';

function checkCard({ person, store, installments: most }: Bill, entry: PaymentEntry): OrderPayment {
  // The checkout of a distribution centre sends no `paymentId`, and "cielo" as the provider of every credit card.
  const atCenter = store.is_distribution_center;
  const card = person.cards.find(({ id }) => id === (atCenter ? entry.id : entry.paymentId));
  demand(card && card.id === entry.id && card.token === entry.token, 'Cartão não encontrado');
  const isVoucher = card.provider === 'vr' || card.provider === 'ticket';
  const provider = atCenter && !isVoucher ? 'cielo' : card.provider;
  demand(entry.type === (isVoucher ? 'voucher' : 'card'), notAccepted);
  demand(entry.provider === provider && accepts(store, provider), notAccepted);
  const { installments = 0, cvv } = entry;
  demand(
    Number.isInteger(installments) && installments >= 1 && installments <= (isVoucher ? 1 : most),
    wrongInstallments,
  );
  demand(isVoucher || (typeof cvv === 'string' && /^\d{3,4}$/.test(cvv)), 'Código de segurança inválido');
  demand(cvv !== '000', 'Pagamento não autorizado');
  return cardPayment(card, installments);
}

function accepts(store: Store, name: string): boolean {
  return store.provider.some(({ provider }) => provider === name);
}

function entriesOf(payments: unknown): PaymentEntry[] {
  demand(Array.isArray(payments) && payments.every(Boolean), 'Informe uma forma de pagamento');
  return payments as PaymentEntry[];
}

/** An entry's amount in reais, a number without parts of a cent. Only for a bank slip the app may send a text. */
function amountOf({ amount, provider }: PaymentEntry): number {
  if (provider === 'boleto_borcelo' && typeof amount === 'string' && /^\d+(\.\d+)?$/.test(amount))
    return cents(Number(amount));
  demand(
    typeof amount === 'number' && amount >= 0 && amount === cents(amount),
    'Valor de pagamento inválido',
  );
  return amount;
}

function demandAmount(paid: number, due: number): void {
  demand(paid === due, 'A soma dos pagamentos difere do total do pedido');
}
