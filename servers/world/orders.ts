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

/** All that a checkout decides about a cart. */
export interface Deal {
  shipping: Shipping;
  payment: Payment;
  customer?: OrderCustomer;
  /** Made for somebody else by a partner or a salesperson. */
  isSale?: boolean;
}

/** Writes an order down. It has no status yet and has taken nothing. */
export function openOrder(world: World, cart: Cart, { shipping, payment, customer, isSale }: Deal): Order {
  const store = world.store(cart.store);
  const bought = cartRecord(world, cart);
  const record = newRecord(++world.lastIds.order, store, bought, shipping);
  record.c2c_customer = customer ?? null;
  if (isSale) Object.assign(record, { is_c2c_order: true, external_code: `EXT-${record.id}` });
  const way = record.distribution_center && shipping.type === 'delivery' ? 'fromCenter' : shipping.type;
  const order: Order = {
    record,
    cart: structuredClone(cart),
    bought,
    way: ways[way],
    movedAt: Date.now(),
    pix: { codes: 0, open: false },
    took: { stock: false },
    subOrders: linesOfSubOrders(store, bought).map((items) => ({ id: ++world.lastIds.order, items })),
    hasInvoice: false,
    commission: isSale ? commissionOf(store, bought.total_price) : 0,
  };
  notePayment(order, payment);
  if (isAwaited(order, payment)) order.way = [Status.unpaid, ...order.way];
  else if (payment.main.provider === 'boleto_borcelo') order.way = [Status.inReview, ...order.way];
  world.orders.push(order);
  return order;
}

/** The cart's lines become an order; stock, wallet and credit fall. */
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
  enter(order, order.way[0]);
  return order;
}

/** Another payment takes the place of the one that an order waits for. */
export function payAnew(world: World, order: Order, payment: Payment): void {
  refund(walletOf(world, order), order.record.order_number);
  notePayment(order, payment);
  chargeWallet(world, order);
  if (!isAwaited(order, payment)) advance(world, order, Status.paid);
}

/** To the next status of its way, or to the one given. */
export function advance(world: World, order: Order, status?: number): void {
  const { record } = order;
  if (isCalledOff(record.status) || (status === undefined && isFinished(record.status)))
    throw new Refusal(422, 'Pedido já finalizado');
  const next = status ?? nextStatus(order.way, record.status);
  if (!(next in statusNames) || next === record.status) throw new Refusal(422, 'Status inválido');
  enter(order, next);
  if (next === Status.delivered) deliver(world, order);
  if (isCalledOff(next)) giveBack(world, order);
}

/** The store works while the customer watches: a step a minute, once the order is paid. */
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

/** Its status: 6 can be paid, 3 is paid, 9 has ended. */
export function pixCharge({ record, pix }: Order) {
  const amount = leftToPay(record);
  const isPaid = record.history.some(({ status }) => status === Status.paid);
  const payable = pix.open && record.status === Status.unpaid;
  return {
    pix_qrcode: `00020126VENDARO.DEMO.PIX.${record.order_number}.${pix.codes}.5303986.${amount.toFixed(2)}.5802BR`,
    amount,
    status: isPaid ? 3 : payable ? 6 : 9,
  };
}

function leftToPay({ payed_amount, cashback_used }: Order['record']): number {
  return cents(payed_amount - cashback_used);
}

/** Where the wallet covers everything, there is nothing to wait for. */
function isAwaited({ record }: Order, { pending }: Payment): boolean {
  return pending && leftToPay(record) > 0;
}

function notePayment(order: Order, { main, wallet = 0 }: Payment): void {
  const { record } = order;
  // Fees are never the wallet's.
  const products = cents(record.total_price - record.total_discounts - (record.cupom_discount ?? 0));
  record.cashback_used = Math.min(wallet, products);
  record.payments = record.cashback_used > 0 ? [main, plainPayment('cashback')] : [main];
  if (main.provider === 'pix') renewPix(order);
}

/** One without a card. */
export function plainPayment(provider: string): OrderPayment {
  return { provider, installments: 1, card_last_four: null, data: { card_brand: null } };
}

function enter(order: Order, status: number): void {
  order.movedAt = Date.now();
  order.record.status = status;
  order.record.history.push(historyEntry(status, order.movedAt));
}

function deliver(world: World, order: Order): void {
  const { record, bought } = order;
  order.hasInvoice = true;
  for (const { product, quantity, total_price } of bought.items) {
    const campaign = product.productsCampaignCashback;
    if (!campaign || quantity < campaign.qnt_minimum) continue;
    const { cashback_amount_receive: reward, num_supply_days: free } = campaign;
    const groups = Math.floor(Math.min(quantity, campaign.value_max_document) / campaign.qnt_minimum);
    const amount = cents(campaign.is_percentage ? (total_price * reward) / 100 : groups * reward);
    walletOf(world, order).unshift({
      ...credit(++world.lastIds.credit, amount, { made: 0, free, ends: free + campaign.num_credit_days }),
      associado: { nome: record.market.company_name },
      documentoFiscal: { numeroIdentificacao: record.order_number },
    });
  }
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

/** An order outlives a deleted account. */
function walletOf(world: World, { cart }: Order) {
  return world.people.find(({ user }) => user.id === cart.owner)?.wallet ?? [];
}
