import type { CheckoutRequest, DeliveryType } from '../cart/checkout-request.model';
import type { OrderDraft } from './order-draft';
import { billetEntry } from './payments-list';

/** What a customer sends who buys for himself. */
export function checkoutRequest(order: OrderDraft): CheckoutRequest {
  const { notHavehourPreference, ...hours } = order.scheduleData();
  const hasChosenHours = order.market().is_bookable_delivery && !notHavehourPreference;
  const isDelivery = order.isDelivery();
  return {
    cart: order.cart().id,
    deliveryType: sentType(order),
    delivery_option: isDelivery ? order.receivement.index : -1,
    addressId: isDelivery ? order.currentSelectedAddress()?.id : undefined,
    payments: order.payment.payments(),
    occurence_action: order.reads.opening().exchangeProduct || null,
    is_nf_requested: getsInvoice(order),
    campaign_discount: order.campaign(),
    platform: order.platformCode,
    ...(hasChosenHours ? { no_delivery_preference: false, ...hours } : {}),
  };
}

export function partnerSaleRequest(order: OrderDraft) {
  const { cpf, id_bxcore } = order.profile();
  const isBuyerRegistered = !!order.registeredPhone();
  const buyer = isBuyerRegistered
    ? { customer: cpf, send_link: order.isDelivery() }
    : { send_link: true, campaign_discount: order.campaign() };
  return {
    ...buyer,
    ...sentContact(order),
    deliveryType: sentType(order),
    seller: id_bxcore,
    payments: [{ amount: order.cart().total_price, provider: 'retirada' }],
    is_offline_payment: true,
    platform: order.platformCode,
  };
}

export function salesForceSaleRequest(order: OrderDraft) {
  const { profile, customer } = order.reads.buyer();
  const sale = {
    ...sentContact(order),
    delivery_type: sentType(order),
    observation: order.contact().observation,
    seller: profile?.external_id,
    platform: order.platformCode,
    is_nf_requested: getsInvoice(order),
  };
  if (order.selectedTypePayment() !== 'boleto') {
    return { ...sale, cart: order.cart().id, send_link: true, is_c2c_order: true, payments: null };
  }
  const { notHavehourPreference, ...hours } = order.scheduleData();
  const preference = notHavehourPreference ? null : hours;
  const deadline = order.payment.billetDeadline();
  const slip = deadline && billetEntry(deadline.id, order.reads.installmentApi()?.['boleto_borcelo']);
  return {
    ...sale,
    customer: customer?.id,
    address: { ...order.salesForceBilletSelectedAddress(), customer: customer?.id },
    send_link: false,
    occurrence_action: order.reads.opening().exchangeProduct,
    // Unlike that of any other payment, a slip's amount contains the fees.
    payments: slip ? [{ ...slip, amount: String(order.totals().total) }] : [],
    delivery_preference: order.isDelivery() ? preference : undefined,
  };
}

function sentType(order: OrderDraft): DeliveryType {
  return order.isDelivery() ? 'delivery' : 'pickup';
}

function sentContact(order: OrderDraft) {
  return { initial_phone: order.contact().cellphone, initial_email: order.contact().email };
}

function getsInvoice(order: OrderDraft): boolean {
  return !order.market().is_nf_request || !!order.wantsInvoice();
}
