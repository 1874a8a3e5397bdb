/*
 * Turns a stored cart into the priced record that the app receives, keeping nothing and changing
 * nothing in the cart. For each line, the product, item, store and lines of the same discount list
 * are gathered into one sale, from which the unit price, then taxes, then discounts are worked
 * out. The cart's totals are sums over those line records, and the coupon is judged last because
 * it depends on the total. Checkout and the stock check read the same record, so a change to its
 * fields or sums also changes what they compare and charge.
 */
import type { Cart, CartLine } from './carts.ts';
import { couponDiscount } from './coupons.ts';
import { customersPrice } from './customers-price.ts';
import { moment } from './dates.ts';
import { cents, type Item, sum } from './items.ts';
import {
  campaignReward,
  comboDiscount,
  customersDiscount,
  lineCampaign,
  loyaltyDiscount,
  type Sale,
  taxes,
  unitPrice,
} from './line-prices.ts';
import type { Person } from './people.ts';
import type { Product } from './products.ts';
import { salesCampaign } from './sales-campaigns.ts';
import type { SellerCustomer } from './sales-force.ts';
import type { Store } from './stores.ts';

/** The parts of the world that decide what a cart costs. */
interface Prices {
  people: Person[];
  customers: SellerCustomer[];
  /**
   * Read only to tell whether a document has bought before.
   */
  orders: { cart: Cart }[];
  store(id: number): Store;
  product(id: number): Product;
  itemOf(product: number): Item;
}

export type CartRecord = ReturnType<typeof cartRecord>;

/** A cart as the servers send it, worked out from today's prices. */
export function cartRecord(world: Prices, cart: Cart) {
  const store = world.store(cart.store);
  // Each record copies its line's quantity, so a record taken before a change can still be
  // compared with a later one, as checkCart does.
  const items = cart.lines.map((line) => lineRecord(world, cart, line));
  const total_price = sum(items, (item) => item.total_price);
  // Entries of one type are merged across lines: discounts of 3 and 2 with the same campaign_type
  // become a single 5.
  const discountsOfLines = items.flatMap((item) => item.campaigns);
  const byCampaign = Map.groupBy(discountsOfLines, (entry) => entry.campaign_type);
  const discounts = [...byCampaign].map(([campaign_type, entries]) => ({
    discount: sum(entries, (entry) => entry.discount),
    campaign_type,
  }));
  // Goes by the buyer's document and not the owner, so a salesperson's orders for one customer
  // don't use up another's first purchase.
  const boughtBefore = world.orders.some((order) => order.cart.document === cart.document);
  // The total still includes taxes and has no coupon taken off. VALE20 gives 20 at a total of 100,
  // but 0 at 99.99, and a 0 leaves the coupon out below.
  const coupon = couponDiscount(cart.coupon, total_price, boughtBefore);
  // A line's st_value covers all its units, while icms_value, service prices and weights are for
  // one unit and must be multiplied by the quantity.
  return {
    id: cart.id,
    market_id: store.id,
    // The app shows the carts of a store's distribution centres side by side, each under the name of its centre.
    market_name: world.store(cart.center ?? store.id).company_name,
    market: { id: store.id, delivery_estimated_time: store.delivery_estimated_time },
    distribution_center: cart.center ? { id: cart.center } : null,
    items,
    total_price,
    total_items_count: items.length,
    total_st: sum(items, (item) => item.st_value),
    total_icms: sum(items, (item) => item.quantity * item.icms_value),
    total_additionals: sum(
      items,
      (item) => item.quantity * sum(item.additionals, ({ price }) => Number(price)),
    ),
    total_weight: sum(items, (item) => item.quantity * kilogramsOf(item.product)),
    discounts: coupon ? [...discounts, { discount: coupon, campaign_type: 'DISCOUNT_CUPOM' }] : discounts,
    // Below its minimum a coupon takes nothing off and isn't shown, but it stays with the cart.
    cupom: coupon ? { code: cart.coupon } : undefined,
    tax: store.service_fee,
    delivery_tax: null,
    limit_by_state: store.limit_by_state,
    delivery_deadlines: { delivery: store.information_delivery, pickup: store.information_pickup },
    products_lines_ids: [...new Set(items.map(({ product }) => product.main))],
    updated_at: moment(cart.changedAt),
  };
}

/** The short answer to a change of the cart. */
export function cartTotals(world: Prices, cart: Cart) {
  const { id, total_price, total_items_count } = cartRecord(world, cart);
  // A change that empties a cart also takes it out of the world, so no items means that it is
  // gone.
  const detail = total_items_count === 0 ? 'Cart deleted' : undefined;
  return { cart_id: id, total_price, total_items: total_items_count, detail };
}

function lineRecord(world: Prices, cart: Cart, line: CartLine) {
  const sale = saleOf(world, cart, line);
  const { product, item } = sale;
  const { quantity } = line;
  const price = unitPrice(sale);
  const { icms_value, st_value } = taxes(sale, price, paysIcms(world, cart));

  const campaign = lineCampaign(product);
  const reward = campaign && campaignReward(campaign, quantity, price);
  const offered = customersPrice(item, cart.document);
  // A price of type 4 holds at the till only.
  const own = offered?.data.campaing_type === 4 ? undefined : offered;
  // The sources add up rather than replace one another, and each may contribute nothing.
  const campaigns = [
    ...(reward?.discounts ?? []),
    ...(own ? customersDiscount(sale, own) : []),
    ...loyaltyDiscount(sale),
    ...comboDiscount(sale, price),
  ];

  const list = salesCampaign(line.campaign);
  const model = product.references.find(({ id }) => id === line.reference);
  // With 3 units at 10, ICMS of 0.50 each and ST of 2, total_price is 3 × 10.50 + 2 = 33.50. The
  // total_discount is reported beside it, not subtracted here.
  return {
    id: line.id,
    sku: product.sku,
    barcode: product.barcode,
    quantity,
    price,
    total_price: cents(quantity * (price + icms_value) + st_value),
    st_value,
    icms_value,
    total_discount: sum(campaigns, (entry) => entry.discount),
    additionals: product.additionals.filter(({ id }) => line.additionals.includes(id)),
    bonus: reward?.bonus ?? null,
    campaign_data: campaign,
    campaign: list
      ? { id: list.id, name: list.name, image: '/img/banner/atacado.svg', campaign_type: list.campaign_type }
      : null,
    campaigns,
    segmented_campaign: own?.data ?? null,
    is_segmented_campaign: own !== undefined,
    is_take_more_pay_less: own?.extras !== undefined,
    validation: line.validation ?? null,
    reference: model
      ? { id: model.id, image: model.url, reference_description: model.reference_description }
      : null,
    delivery_type: line.deliveryType ?? null,
    product: { ...product, quantity },
  };
}

function saleOf(world: Prices, cart: Cart, line: CartLine): Sale {
  // Includes the line itself. Without the check for undefined, all lines that have no list would
  // count as bought together.
  const together = cart.lines
    .filter(({ campaign }) => campaign !== undefined && campaign === line.campaign)
    .map((other) => {
      const product = world.product(other.product);
      // Taxes the product's sale_price, because unitPrice needs the finished sale that is still
      // being built here.
      const { icms_value } = taxes({ line: other, product }, product.sale_price, paysIcms(world, cart));
      return {
        item: world.itemOf(other.product),
        quantity: other.quantity,
        price: product.sale_price + icms_value,
      };
    });
  return {
    line,
    item: world.itemOf(line.product),
    product: world.product(line.product),
    store: world.store(cart.store),
    together,
  };
}

/** Whether the buyer pays ICMS: the customer for whom the cart was filled, or else the user himself. */
function paysIcms(world: Prices, { document, owner }: Cart): boolean {
  const customer = world.customers.find((customer) => customer.document === document);
  // A customer's own setting is final, even when it is false; the user's counts only if no
  // customer has the document.
  if (customer) return customer.will_pay_icms;
  const person = world.people.find(({ user }) => user.id === owner);
  return person?.user.will_pay_icms ?? false;
}

/** The weight of one unit. A litre counts as a kilogram, and a product that is sold by the piece as half of one. */
function kilogramsOf({ is_bulk, bulk_portion, measure, measure_type }: Product): number {
  // Tested first, so a bulk product's measure is ignored: a portion of 500 weighs 0.5.
  if (is_bulk) return bulk_portion / 1000;
  if (measure_type === 'UND') return 0.5;
  // 750 ML gives 0.75, while a measure of 2 in a unit not listed here stays 2.
  return ['G', 'ML'].includes(measure_type) ? measure / 1000 : measure;
}
