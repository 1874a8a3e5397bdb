import type { CashbackCampaign } from './campaigns.ts';
import { cartRecord } from './cart-record.ts';
import type { Cart } from './carts.ts';
import { day } from './dates.ts';
import { found } from './found.ts';
import { cents } from './items.ts';
import {
  historyEntry,
  linesOfSubOrders,
  newRecord,
  type Order,
  type OrderCustomer,
  type OrderPayment,
  type Shipping,
} from './order-record.ts';
import { isCalledOff, isFinished, nextStatus, Status, statusNames, ways } from './order-statuses.ts';
import { Refusal } from './refusal.ts';
import { commissionOf } from './stores.ts';
import { credit, refund, spend } from './wallet.ts';
import type { World } from './world.ts';

/** A payment that has passed its checks. */
export interface Payment {
  main: OrderPayment;
  /** The buyer has yet to pay, by Pix or by a link. */
  pending: boolean;
  /** What the wallet is asked to pay. */
  wallet?: number;
  /** Code of the customer on whose credit a bank slip goes. */
  creditOf?: string;
}

/** What a checkout settles: how a cart's products reach their buyer, and how they are paid. */
export interface Deal {
  shipping: Shipping;
  payment: Payment;
  customer?: OrderCustomer;
  /** Made for somebody else by a partner or a salesperson. */
  isSale?: boolean;
}

/** Makes an order of a cart, without a status. Stock, wallet and credit stay as they are. */
export function openOrder(world: World, cart: Cart, { shipping, payment, customer, isSale }: Deal): Order {
  const store = world.store(cart.store);
  const bought = cartRecord(world, cart);
  const record = newRecord(++world.lastIds.order, store, bought, shipping);
  record.c2c_customer = customer ?? null;
  if (isSale) Object.assign(record, { is_c2c_order: true, external_code: `EXT-${record.id}` });
  const isSentByCenter = record.distribution_center && shipping.type === 'delivery';
  const order: Order = {
    record,
    cart: structuredClone(cart),
    bought,
    way: ways[isSentByCenter ? 'fromCenter' : shipping.type],
    movedAt: Date.now(),
    pix: { codes: 0, open: false },
    took: { stock: false },
    subOrders: linesOfSubOrders(store, bought).map((items) => ({ id: ++world.lastIds.order, items })),
    hasInvoice: false,
    commission: isSale ? commissionOf(store, bought.total_price) : 0,
  };
  notePayment(order, payment);
  if (awaitsPayment(order, payment)) order.way = [Status.unpaid, ...order.way];
  else if (payment.main.provider === 'boleto_borcelo') order.way = [Status.inReview, ...order.way];
  world.orders.push(order);
  return order;
}

/** Makes an order of a cart, and takes what it needs from stock, wallet and credit. */
export function placeOrder(world: World, cart: Cart, deal: Deal): Order {
  const order = openOrder(world, cart, deal);
  changeStock(world, order, -1);
  order.took.stock = true;
  chargeWallet(world, order);
  const customer = deal.payment.creditOf;
  if (customer) {
    order.took.credit = { customer, amount: order.record.payed_amount };
    changeCredit(world, order, 1);
  }
  setStatus(order, order.way[0]);
  return order;
}

/** Replaces the payment that an order waits for. */
export function payAnew(world: World, order: Order, payment: Payment): void {
  refund(walletOf(world, order), order.record.order_number);
  notePayment(order, payment);
  chargeWallet(world, order);
  if (!awaitsPayment(order, payment)) advance(world, order, Status.paid);
}

/** Moves an order to the next status of its way, or to the one given. */
export function advance(world: World, order: Order, status?: number): void {
  const { record } = order;
  if (isCalledOff(record.status) || (status === undefined && isFinished(record.status)))
    throw new Refusal(422, 'Pedido já finalizado');
  const next = status ?? nextStatus(order.way, record.status);
  if (!(next in statusNames) || next === record.status) throw new Refusal(422, 'Status inválido');
  setStatus(order, next);
  if (next === Status.delivered) giveInvoiceAndCashback(world, order);
  if (isCalledOff(next)) giveBack(world, order);
}

/** The store works while the customer watches his order: once it is paid, it moves on each minute. */
export function moveOn(world: World, order: Order): void {
  const { status } = order.record;
  if (status === Status.unpaid || isFinished(status)) return;
  if (Date.now() - order.movedAt >= 60_000) advance(world, order);
}

/** A Pix can be paid until the midnight after its order. */
export function expireOrders(world: World): void {
  for (const order of world.orders) {
    const { status, ordered_at } = order.record;
    if (status === Status.unpaid && paysByPix(order) && ordered_at.slice(0, 10) < day())
      advance(world, order, Status.expired);
  }
}

export function paysByPix({ record }: Order): boolean {
  return record.payments.some(({ provider }) => provider === 'pix');
}

export function renewPix({ pix }: Order): void {
  pix.codes++;
  pix.open = true;
}

/** The Pix of an order as the servers send it. */
export function pixCharge({ record, pix }: Order) {
  const amount = leftToPay(record);
  return {
    pix_qrcode: `00020126VENDARO.DEMO.PIX.${record.order_number}.${pix.codes}.5303986.${amount.toFixed(2)}.5802BR`,
    amount,
    status: pixStatus({ record, pix }),
  };
}

function pixStatus({ record, pix }: Pick<Order, 'record' | 'pix'>): number {
  const isPaid = record.history.some(({ status }) => status === Status.paid);
  if (isPaid) return 3;
  const canBePaid = pix.open && record.status === Status.unpaid;
  return canBePaid ? 6 : 9;
}

function leftToPay({ payed_amount, cashback_used }: Order['record']): number {
  return cents(payed_amount - cashback_used);
}

/** False when the wallet has paid everything. */
function awaitsPayment({ record }: Order, { pending }: Payment): boolean {
  return pending && leftToPay(record) > 0;
}

function notePayment(order: Order, { main, wallet = 0 }: Payment): void {
  const { record } = order;
  // The wallet pays for products, never for fees.
  const products = cents(record.total_price - record.total_discounts - (record.cupom_discount ?? 0));
  record.cashback_used = Math.min(wallet, products);
  record.payments = record.cashback_used > 0 ? [main, plainPayment('cashback')] : [main];
  if (main.provider === 'pix') renewPix(order);
}

/** A payment without a card. */
export function plainPayment(provider: string): OrderPayment {
  return { provider, installments: 1, card_last_four: null, data: { card_brand: null } };
}

function setStatus(order: Order, status: number): void {
  order.movedAt = Date.now();
  order.record.status = status;
  order.record.history.push(historyEntry(status, order.movedAt));
}

function giveInvoiceAndCashback(world: World, order: Order): void {
  const { record, bought } = order;
  order.hasInvoice = true;
  for (const { product, quantity, total_price } of bought.items) {
    const campaign = product.productsCampaignCashback;
    if (!campaign || quantity < campaign.qnt_minimum) continue;
    const amount = cashbackOf(campaign, quantity, total_price);
    const free = campaign.num_supply_days;
    const ends = free + campaign.num_credit_days;
    walletOf(world, order).unshift({
      ...credit(++world.lastIds.credit, amount, { made: 0, free, ends }),
      associado: { nome: record.market.company_name },
      documentoFiscal: { numeroIdentificacao: record.order_number },
    });
  }
}

/** A percentage of what the line cost, or an amount for each group of units up to the campaign's maximum. */
function cashbackOf(campaign: CashbackCampaign, quantity: number, price: number): number {
  const reward = campaign.cashback_amount_receive;
  if (campaign.is_percentage) return cents((price * reward) / 100);
  const groups = Math.floor(Math.min(quantity, campaign.value_max_document) / campaign.qnt_minimum);
  return cents(groups * reward);
}

function giveBack(world: World, order: Order): void {
  if (order.took.stock) changeStock(world, order, 1);
  refund(walletOf(world, order), order.record.order_number);
  changeCredit(world, order, -1);
}

function changeStock(world: World, { cart }: Order, sign: 1 | -1): void {
  for (const { product, quantity } of cart.lines) {
    world.stock[product] = world.product(product).amount_in_stock + sign * quantity;
  }
}

function changeCredit(world: World, { took }: Order, sign: 1 | -1): void {
  if (!took.credit) return;
  const account = found(world.credits[took.credit.customer]);
  account.used = cents(account.used + sign * took.credit.amount);
}

function chargeWallet(world: World, order: Order): void {
  const { cashback_used, order_number, market } = order.record;
  spend(walletOf(world, order), cashback_used, order_number, market.company_name);
}

/** Empty for an order whose buyer has deleted his account. */
function walletOf(world: World, { cart }: Order) {
  return world.people.find(({ user }) => user.id === cart.owner)?.wallet ?? [];
}
