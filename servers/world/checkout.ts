import { isDeepStrictEqual } from 'node:util';
import { removeLines } from './cart-changes.ts';
import { type CartRecord, cartRecord } from './cart-record.ts';
import type { Cart, DeliveryType } from './carts.ts';
import { deliveryBenefit, feeWithBenefit } from './delivery-benefits.ts';
import { absent, anything, demand, demandFields, flag, like, oneOf, optional, text } from './demand.ts';
import { electronicsOffers, packagesOf } from './electronics.ts';
import { found } from './found.ts';
import { cents, sum } from './items.ts';
import { amountsOf, type Order, orderCustomer, type Shipping } from './order-record.ts';
import { Status } from './order-statuses.ts';
import { type Deal, payAnew, placeOrder } from './orders.ts';
import { type Bill, checkPayments, installmentsOf, installmentsOfChange } from './payments.ts';
import type { Person } from './people.ts';
import type { Address } from './places.ts';
import { deliveryFee, electronicsStore, type Store } from './stores.ts';
import { available } from './wallet.ts';
import type { World } from './world.ts';

/** A cart that is being bought, and all that its purchase is checked against. */
export interface Checkout {
  world: World;
  person: Person;
  store: Store;
  cart: Cart;
  record: CartRecord;
  /** How the package is handed over, when the cart is a package of the electronics store. */
  packageType?: DeliveryType;
}

/** One way of placing an order. It checks the body that the app sends for it, and changes nothing. */
export type WayToBuy<Body> = (checkout: Checkout, body: Body) => Deal;

export const platform = oneOf(1, 2);
export const deliveryType = oneOf('delivery', 'pickup');
export const missingProductChoice = optional(oneOf('CALL_ME', 'AUTHORIZE_REPLACEMENT', 'PROCEED', ''));
export const clock = like(/^([01]\d|2[0-4]):[0-5]\d$/);

/** Whether a delivery window ends after it begins. The night of a store that delivers past midnight is one day. */
export function isWindow(start: string, end: string, store: Store): boolean {
  if (!clock(start) || !clock(end)) return false;
  const opens = store.delivery_starts_at?.slice(0, 5) ?? '';
  const closes = store.delivery_ends_at?.slice(0, 5) ?? '';
  const startsNextDay = closes <= opens && start < closes;
  const endsNextDay = closes <= opens && end <= closes;
  return startsNextDay === endsNextDay ? end > start : endsNextDay;
}

/** Whether the buyer wants an invoice. He may refuse only in a store that asks him. */
export const invoiceAnswer = (store: Store) => (store.is_nf_request ? flag : oneOf(true));

/** Makes an order of somebody's cart, or of one package of his electronics cart. A refusal changes nothing. */
export function buy<Body>(world: World, person: Person, id: number, way: WayToBuy<Body>, body: Body): Order {
  const isOwn = ({ owner }: Cart) => owner === person.user.id;
  demand(!world.orders.some(({ cart }) => isOwn(cart) && cart.id === id), 'Carrinho já finalizado');
  const whole = found(
    world.carts.find(
      (cart) => isOwn(cart) && (cart.id === id || Object.values(cart.packageIds).includes(id)),
    ),
  );
  const part = whole.id === id ? undefined : found(packagesOf(world, whole).find((one) => one.id === id));
  demand(part !== undefined || whole.store !== electronicsStore, 'Finalize cada pacote separadamente');

  const cart = part ?? whole;
  const store = world.store(cart.store);
  const record = cartRecord(world, cart);
  demand(record.total_price >= store.minimum_purchase_amount, 'Valor mínimo de compra não atingido');
  demandStock(world, cart);
  const deal = way({ world, person, store, cart, record, packageType: part?.deliveryType }, body);

  const order = placeOrder(world, cart, deal);
  whole.packageIds = Object.fromEntries(Object.entries(whole.packageIds).filter(([, other]) => other !== id));
  removeLines(world, whole, cart.lines);
  return order;
}

function demandStock(world: World, cart: Cart): void {
  for (const [product, lines] of Map.groupBy(cart.lines, (line) => line.product)) {
    const { amount_in_stock, name } = world.product(product);
    demand(sum(lines, (line) => line.quantity) <= amount_in_stock, `Estoque insuficiente: ${name}`);
  }
}

interface OwnPurchase {
  delivery_type: DeliveryType;
  shipping_address?: number;
  payments: unknown;
  campaign_discount?: unknown;
  delivery_starts_at?: string;
  delivery_ends_at?: string;
  delivery_data?: { quote?: string; content?: { delivery_tax?: number | null; items?: unknown } };
}

/** Somebody buys for himself: in a store, at a distribution centre, or a package of electronics. */
export const ownPurchase: WayToBuy<OwnPurchase> = (checkout, body) => {
  const { person, store, packageType } = checkout;
  const delivers = body.delivery_type === 'delivery';
  const { delivery_starts_at: start } = body;
  const hasWindow = start !== undefined && store.is_bookable_delivery;
  demandFields(body, {
    cpf_on_invoice: optional(flag),
    seller_token: optional(text),
    delivery_type: packageType ? oneOf(packageType) : deliveryType,
    delivery_option: delivers || packageType ? oneOf(0, 1) : oneOf(-1),
    shipping_address: delivers ? anything : absent,
    payments: anything,
    occurence_action: missingProductChoice,
    is_nf_requested: invoiceAnswer(store),
    campaign_discount: anything,
    platform,
    no_delivery_preference: hasWindow ? oneOf(false) : absent,
    delivery_starts_at: hasWindow ? clock : absent,
    delivery_ends_at: hasWindow ? (end) => isWindow(start, String(end), store) : absent,
    delivery_data: delivers && packageType ? anything : absent,
  });
  const shipping = delivers ? deliveryOf(checkout, body) : pickUp(store);
  const payment = checkPayments(billOf(checkout, shipping), body.payments);
  // A distribution centre names the company that buys, when the sales force serves it.
  const company = store.is_distribution_center ? person.user.external_sale_profile?.customer : undefined;
  const customer = company ? orderCustomer(company, company.phone, company.email) : undefined;
  return { shipping, payment, customer };
};

export interface PaymentChange {
  payments: { provider?: string }[];
}

/** Pays an unpaid order in another way, which is checked as in the checkout. */
export function changePayment(world: World, person: Person, order: Order, body: PaymentChange): void {
  const { record, bought } = order;
  demand(record.status === Status.unpaid, 'O pedido não aguarda pagamento');
  demandFields(body, {
    delivery_type: oneOf(record.delivery_type),
    payments: anything,
    occurence_action: missingProductChoice,
    cart: oneOf(bought.id),
  });
  const store = world.store(record.market.id);
  const payment = checkPayments(
    {
      world,
      person,
      store: { ...store, takes_bank_slips: false, is_distribution_center: false },
      cart: bought,
      total: record.payed_amount,
      // What the former payment took from the wallet comes back before the new one is made.
      wallet: cents(available(person.wallet) + (order.took.stock ? record.cashback_used : 0)),
      installments: installmentsOfChange(store, bought.total_price),
    },
    body.payments,
  );
  payAnew(world, order, payment);
}

export function billOf({ world, person, store, record, packageType }: Checkout, { fee }: Shipping): Bill {
  // The instalments of a package go by the total of the whole cart. Its other packages may already be bought, so that
  // total isn't known here any more, and the highest number is allowed.
  const { cielo = 0 } = packageType
    ? installmentsOf(world.store(electronicsStore), Infinity, record.items)
    : installmentsOf(store, record.total_price, record.items);
  const total = amountsOf(record, fee).payed_amount;
  return { world, person, store, cart: record, total, wallet: available(person.wallet), installments: cielo };
}

export function pickUp(store: Store): Shipping {
  demand(store.has_pickup, 'Retirada indisponível nesta loja');
  return { type: 'pickup', fee: 0 };
}

/**
 * A delivery to an address. The free-delivery campaign makes it cheaper only when the app sends back the answer that
 * it got for this very cart.
 */
export function deliveryTo({ store, record }: Checkout, address?: Address, campaign?: unknown): Shipping {
  demand(address, noAddress);
  const fee = deliveryFee(store, address.coordinates);
  demand(fee !== undefined, outsideArea);
  if (!campaign) return { type: 'delivery', address, fee };
  const benefit = deliveryBenefit(store.id, record.total_price);
  demand(isDeepStrictEqual(campaign, benefit), 'Campanha de frete inválida');
  return { type: 'delivery', address, fee: feeWithBenefit(fee, benefit) };
}

const noAddress = 'Endereço de entrega não encontrado';
const outsideArea = 'Endereço fora da área de entrega';

/** How the products of somebody's own purchase get to him. */
function deliveryOf(checkout: Checkout, body: OwnPurchase): Shipping {
  const { world, person, store, cart, packageType } = checkout;
  const address = person.addresses.find(({ id }) => id === body.shipping_address);
  if (store.is_distribution_center) {
    demand(address !== undefined || body.shipping_address === undefined, noAddress);
    return { type: 'delivery', address, fee: 0 };
  }
  if (!packageType) return deliveryTo(checkout, address, body.campaign_discount);

  demand(address, noAddress);
  const items = cart.lines.map(({ product }) => world.itemOf(product));
  const { delivery } = electronicsOffers(world, items, address.coordinates);
  demand('delivery_data' in delivery, outsideArea);
  const offered = delivery.delivery_data as Required<NonNullable<OwnPurchase['delivery_data']>>;
  const { quote, content } = body.delivery_data ?? {};
  const fee = content?.delivery_tax;
  const isAsOffered = quote === offered.quote && fee === offered.content.delivery_tax && content?.items;
  demand(fee !== undefined && isAsOffered, 'Dados de entrega inválidos');
  return { type: 'delivery', address, fee: fee ?? 0 };
}
