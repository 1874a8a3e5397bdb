import type { CheckoutRequest } from '../cart/checkout-request.model';
import type { Order, OrderPayment } from '../orders/order.model';
import { sumOf, takeOff } from '../shell/widgets/money';
import { twoDecimals } from '../shell/widgets/two-decimals';
import type {
  CartPackage,
  InstallmentLine,
  PackagePayment,
  PaymentChoice,
  PickupOption,
} from './electronics.model';
import { deliveryFeeOf, deliveryOf, storeOffering } from './offer-rules';

/**
 * The packages of a new split under the ids by which the checkout knows them. A server may call them otherwise in each split,
 * so a package is known by its seller, its way and its goods.
 */
export function recognised(split: CartPackage[], known: CartPackage[]): CartPackage[] {
  const isCalledSo = (entry: CartPackage) => (other: CartPackage) => other.cart_id === entry.cart_id;
  const renamed = new Set(known.filter((entry) => !split.some(isCalledSo(entry))));
  return split.map((entry) => {
    const same = known.find(isCalledSo(entry)) ?? [...renamed].find((other) => sharesGoods(other, entry));
    if (!same) return entry;
    // The next one that is alike is another package.
    renamed.delete(same);
    return { ...entry, id: same.id };
  });
}

function sharesGoods(one: CartPackage, other: CartPackage): boolean {
  const idsOf = ({ items }: CartPackage) => items.map(({ product }) => String(product.id));
  return (
    String(one.market_id) === String(other.market_id) &&
    one.delivery_type === other.delivery_type &&
    idsOf(one).some((id) => idsOf(other).includes(id))
  );
}

/** Undefined while a package to deliver has no offer. */
export function packageFee({ delivery_type, market_delivery }: CartPackage): number | undefined {
  if (delivery_type !== 'delivery') return 0;
  const delivery = deliveryOf(market_delivery);
  return delivery && deliveryFeeOf(delivery);
}

/** Where a package to pick up waits. */
export function pickupStoreOf({ market_delivery, items }: CartPackage): PickupOption['market'] | undefined {
  const ids = items.map(({ product }) => product.id);
  return storeOffering(market_delivery, ids)?.market;
}

/** What the customer is charged for a package. */
export function valueWithTax(entry: CartPackage): number {
  const { total_price, total_additionals, total_discounts } = entry;
  return takeOff(sumOf(total_price, total_additionals, packageFee(entry)), total_discounts);
}

export function installmentLines(most: number | undefined, value: number): InstallmentLine[] {
  return Array.from({ length: most ?? 0 }, (_, id) => ({
    id,
    installment: id + 1,
    price: value / (id + 1),
    installment_text: `${id + 1}x de `,
  }));
}

/** With which of the ways to pay a payment was chosen; undefined once that is no more. */
export function choiceOf(
  { type, paymentId }: Partial<PackagePayment>,
  choices: PaymentChoice[],
): PaymentChoice | undefined {
  return choices.find((choice) => choice.type === type && choice.paymentId === paymentId);
}

/** Undefined while a card lacks its instalments or its security code. */
export function packagePayment(
  entry: CartPackage,
  method: PaymentChoice | undefined,
  { installments, cvv }: { installments?: number; cvv: string },
): PackagePayment | undefined {
  const amount = entry.total_price;
  if (method?.type === 'pix') return { amount, installments: 1, provider: 'pix', type: 'pix' };
  if (!method?.provider || !installments || cvv.length < 3) return undefined;
  const price = twoDecimals(valueWithTax(entry) / installments);
  return { ...method, provider: method.provider, amount, price, cvv, installments };
}

/**
 * What was chosen, for what the package costs now. The store may allow fewer instalments since, and a card that the
 * customer has no more pays nothing.
 */
export function payable(entry: CartPackage, choices: PaymentChoice[]): CartPackage {
  const { payments: chosen } = entry;
  if (!chosen) return entry;
  const method = choiceOf(chosen, choices);
  const installments = Math.min(chosen.installments ?? 1, method?.installment ?? 0);
  return { ...entry, payments: packagePayment(entry, method, { installments, cvv: chosen.cvv ?? '' }) };
}

/** What an order says that was found: an earlier tap or another phone may have made it on other terms than these. */
export function asOrdered(entry: CartPackage, order: Order): CartPackage {
  const { delivery_type, delivery_tax: fee, shipping_address: address } = order;
  const value_with_tax = order.payed_amount ?? order.total_price_with_tax;
  const [paid] = order.payments;
  return {
    ...entry,
    delivery_type,
    order: { lines: order.items.map((item) => ({ ...item, product: item })), address, fee },
    total_discounts: sumOf(order.total_discounts, order.cupom_discount),
    value_with_tax,
    payments: paid ? paymentOf(paid, order.total_price, value_with_tax) : entry.payments,
  };
}

function paymentOf(paid: OrderPayment, amount: number, total: number): PackagePayment {
  const { provider, data, card_last_four } = paid;
  const installments = paid.installments || 1;
  const payment = { amount, provider, installments, price: twoDecimals(total / installments) };
  if (provider === 'pix') return { ...payment, type: 'pix' };
  return { ...payment, type: 'card', brand: data?.card_brand ?? '', card_number: card_last_four ?? '' };
}

/** Undefined while the package can't be paid. */
export function packageRequest(
  entry: CartPackage,
  addressId: number,
  platform: CheckoutRequest['platform'],
): CheckoutRequest | undefined {
  const { cart_id, delivery_type, market_delivery, payments } = entry;
  if (!payments || !market_delivery || packageFee(entry) === undefined) return undefined;
  return {
    cart: cart_id,
    deliveryType: delivery_type,
    delivery_option: 1,
    ...(delivery_type === 'delivery' && {
      addressId,
      delivery_data: deliveryOf(market_delivery)?.delivery_data,
    }),
    payments: [payments],
    cpf_on_invoice: true,
    seller_token: null,
    occurence_action: 'CALL_ME',
    is_nf_requested: true,
    no_delivery_preference: true,
    campaign_discount: null,
    platform,
  };
}
