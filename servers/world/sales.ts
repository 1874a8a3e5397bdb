import type { DeliveryType } from './carts.ts';
import {
  billOf,
  type Checkout,
  clock,
  deliveryTo,
  deliveryType,
  invoiceAnswer,
  isWindow,
  missingProductChoice,
  pickUp,
  platform,
  type WayToBuy,
} from './checkout.ts';
import {
  absent,
  anything,
  demand,
  demandFields,
  type Fields,
  like,
  oneOf,
  optional,
  text,
} from './demand.ts';
import { cents } from './items.ts';
import { amountsOf, orderCustomer, type Shipping } from './order-record.ts';
import { type Deal, type Payment, plainPayment } from './orders.ts';
import { checkBankSlip, notAccepted, onCredit, soleEntry } from './payments.ts';
import { Refusal } from './refusal.ts';
import type { SellerCustomer } from './sales-force.ts';
import type { Store } from './stores.ts';
import { digits } from './text.ts';

/** The fields of all sales. Each way of selling demands its own part of them. */
interface Sale {
  initial_phone?: string;
  initial_email?: string;
  delivery_type?: DeliveryType;
  deliveryType?: DeliveryType;
  customer?: unknown;
  address?: { id?: number; customer?: number };
  payments?: unknown;
  campaign_discount?: unknown;
  is_offline_payment?: boolean;
  send_link?: boolean;
  payment_data?: { type?: string; installments?: number };
}

const contact: Fields = { initial_phone: anything, initial_email: optional(text) };
/** The buyer pays by card, on a page that he opens from a message. */
const byLink = (): Payment => ({ main: plainPayment('cielo'), pending: true });
const freeDelivery = (): Shipping => ({ type: 'delivery', fee: 0 });

/** A partner sends his buyer a link to pay. */
export const partnerLink: WayToBuy<Sale> = (checkout, body) => {
  demandFields(body, {
    ...contact,
    payments: anything,
    delivery_type: deliveryType,
    send_checkout_link_whatsapp: oneOf(true),
  });
  return partnerSale(checkout, body, body.delivery_type, true);
};

/** Three kinds of sale share one address: a partner's in person, and a salesperson's by link or by bank slip. */
export const storeSale: WayToBuy<Sale> = (checkout, body) => {
  if (body.is_offline_payment) return inPerson(checkout, body);
  return body.send_link ? storeLink(checkout, body) : storeBankSlip(checkout, body);
};

/** A salesperson sells at a distribution centre, paid by Pix or by a bank slip. */
export const wholesaleSale: WayToBuy<Sale> = (checkout, body) => {
  const { customer, seller } = salesperson(checkout);
  const { type, installments } = body.payment_data ?? {};
  const common = { ...contact, id_bxcore: oneOf(customer.external_id), platform };
  const shipping = freeDelivery();
  if (type === 'pix') {
    demandFields(body, { ...common, initial_phone: like(/^\d*$/), payment_data: () => installments === 1 });
    demandPhone(body);
    return sale(customer, body, shipping, { main: plainPayment('pix'), pending: true });
  }
  demandFields(body, {
    ...common,
    customer: oneOf(customer.id),
    send_link: oneOf(false),
    initial_phone: like(/^\d*$/),
    delivery_type: oneOf('delivery'),
    observation: text,
    seller,
    payment_data: () => type === 'boleto_borcelo',
  });
  const payment = onCredit(billOf(checkout, shipping), customer.external_id, ({ id }) => id === installments);
  return sale(customer, body, shipping, payment);
};

/** A salesperson at a distribution centre sends his customer a link to pay. */
export const wholesaleLink: WayToBuy<Sale> = (checkout, body) => {
  const { customer } = salesperson(checkout);
  demandFields(body, {
    ...contact,
    initial_phone: like(/^\(\d\d\) \d{5}-\d{4}$/),
    id_bxcore: oneOf(customer.external_id),
    platform,
  });
  return sale(customer, body, freeDelivery(), byLink());
};

/** A partner sells in person. For a registered buyer the app sends `customer`, which holds the partner's own CPF. */
function inPerson(checkout: Checkout, body: Sale): Deal {
  const { user } = checkout.person;
  const registered = body.customer !== undefined;
  demandFields(body, {
    ...contact,
    customer: oneOf(undefined, user.cpf),
    send_link: oneOf(!registered || body.deliveryType === 'delivery'),
    deliveryType,
    seller: oneOf(user.id_bxcore),
    campaign_discount: registered ? absent : anything,
    payments: anything,
    is_offline_payment: oneOf(true),
    platform,
  });
  return partnerSale(checkout, body, body.deliveryType, false);
}

/** The app sends no address with a partner's sale. The delivery costs what it costs to the partner's own address. */
function partnerSale(checkout: Checkout, body: Sale, type: DeliveryType | undefined, pending: boolean): Deal {
  const { world, person, store, record } = checkout;
  const { user, addresses } = person;
  demand(user.c2c_seller || user.external_sale_profile?.is_seller, notASeller);
  const buyer = world.customers.find(({ phone }) => phone === digits(body.initial_phone ?? ''));
  // The group itself may know a registered buyer by ten digits.
  if (!buyer || body.customer === undefined) demandPhone(body);
  const address = addresses.find((one) => one.default) ?? addresses.at(-1);
  const shipping =
    type === 'delivery' ? deliveryTo(checkout, address, body.campaign_discount) : pickUp(store);
  demand(soleEntry(body.payments, record.total_price).provider === 'retirada', notAccepted);
  return sale(buyer, body, shipping, { main: plainPayment('retirada'), pending });
}

/** A salesperson sells in a store by bank slip. */
function storeBankSlip(checkout: Checkout, body: Sale): Deal {
  const { world, store, record } = checkout;
  const { customer, seller } = salesperson(checkout);
  const delivers = body.delivery_type === 'delivery';
  demandFields(body, {
    ...contact,
    customer: oneOf(customer.id),
    address: () => !delivers || body.address?.customer === customer.id,
    send_link: oneOf(false),
    delivery_type: deliveryType,
    observation: optional(text),
    occurrence_action: missingProductChoice,
    seller,
    payments: anything,
    platform,
    is_nf_requested: invoiceAnswer(store),
    delivery_preference: delivers ? optional(isPreference(store)) : absent,
  });
  demandPhone(body);
  const address = world.customerAddresses[customer.id].find(({ id }) => id === body.address?.id);
  const shipping = delivers ? deliveryTo(checkout, address) : pickUp(store);
  const { total_price, service_tax } = amountsOf(record, shipping.fee);
  // Unlike every other payment, this one names the total with fees and before discounts.
  const entry = soleEntry(body.payments, cents(total_price + service_tax + shipping.fee));
  const payment = checkBankSlip(billOf(checkout, shipping), entry, customer.external_id);
  return sale(customer, body, shipping, payment);
}

/** A salesperson in a store sends his customer a link to pay. */
function storeLink(checkout: Checkout, body: Sale): Deal {
  const { customer, seller } = salesperson(checkout);
  demandFields(body, {
    ...contact,
    cart: (id) => Number(id) === checkout.cart.id,
    send_link: oneOf(true),
    is_c2c_order: oneOf(true),
    delivery_type: deliveryType,
    observation: optional(text),
    seller,
    payments: oneOf(null),
    platform,
    is_nf_requested: invoiceAnswer(checkout.store),
  });
  demandPhone(body);
  const shipping = body.delivery_type === 'delivery' ? freeDelivery() : pickUp(checkout.store);
  return sale(customer, body, shipping, byLink());
}

const notASeller = 'Usuário não é vendedor';

/** The customer for whom a salesperson has filled the cart, and the check of the salesperson's own code. */
function salesperson({ world, person, cart }: Checkout) {
  const profile = person.user.external_sale_profile;
  demand(profile?.is_seller, notASeller);
  const customer = world.customers.find(({ document }) => document === cart.document);
  demand(customer, 'Cliente não encontrado');
  return { customer, seller: oneOf(profile.external_id) };
}

function sale(buyer: SellerCustomer | undefined, body: Sale, shipping: Shipping, payment: Payment): Deal {
  const customer = orderCustomer(buyer, body.initial_phone ?? '', body.initial_email ?? '');
  return { shipping, payment, customer, isSale: true };
}

function demandPhone({ initial_phone }: Sale): void {
  if (typeof initial_phone !== 'string' || digits(initial_phone).length !== 11)
    throw new Refusal(400, { initial_phone: 'Informe um telefone válido, com DDD.' });
}

/** The app sends empty hours for a store without delivery windows, and no end for a window that stays open. */
const isPreference = (store: Store) => (preference: unknown) => {
  const { delivery_starts_at: start = '', delivery_ends_at: end } = preference as Record<string, string>;
  return end ? isWindow(start, end, store) : !start || clock(start);
};
