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

/** The package with its payment brought in line with what it costs now, and with the most instalments of a card. */
export function repriced(entry: CartPackage, most = 0): CartPackage {
  const { payments, total_price: amount } = entry;
  if (!payments) return entry;
  if (payments.type === 'pix') return { ...entry, payments: { ...payments, amount } };
  const installments = Math.min(payments.installments ?? 1, most);
  if (installments === 0) return { ...entry, payments: undefined };
  const price = twoDecimals(valueWithTax(entry) / installments);
  return { ...entry, payments: { ...payments, amount, installments, price } };
}

/** For an order that was found again: an earlier tap may have paid it in another way than this one was to. */
export function paidAs(entry: CartPackage, order: Pick<Order, 'payments'>): CartPackage {
  const [paid] = order.payments;
  if (!paid || isPaidBy(entry.payments, paid)) return entry;
  const { provider, data, card_last_four } = paid;
  const payment = { amount: entry.total_price, provider, installments: paid.installments ?? 1 };
  if (provider === 'pix') return { ...entry, payments: { ...payment, type: 'pix' } };
  const card = { brand: data?.card_brand ?? '', card_number: card_last_four ?? '' };
  return { ...entry, payments: { ...payment, ...card, type: 'card' } };
}

function isPaidBy(chosen: PackagePayment | undefined, paid: OrderPayment): boolean {
  if (paid.provider === 'pix' || chosen?.type === 'pix') return paid.provider === chosen?.provider;
  const isSameCard = !paid.card_last_four || !!chosen?.card_number?.endsWith(paid.card_last_four);
  return isSameCard && (paid.installments ?? 1) === chosen?.installments;
}

/** Undefined while the package can't be paid. */
export function packageRequest(
  entry: CartPackage,
  addressId: number,
  platform: CheckoutRequest['platform'],
): CheckoutRequest | undefined {
  const { id, delivery_type, market_delivery, payments } = entry;
  if (!payments || !market_delivery || packageFee(entry) === undefined) return undefined;
  return {
    cart: id,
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
