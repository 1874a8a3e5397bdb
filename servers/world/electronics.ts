import type { Cart, CartLine, DeliveryType } from './carts.ts';
import { found } from './found.ts';
import type { Item } from './items.ts';
import { cities, distance, type Position } from './places.ts';
import { productId } from './products.ts';
import { electronicsStore } from './stores.ts';
import type { World } from './world.ts';

const sellers = [401, 402];
const neverDelivered = 141;
const neverHandedOut = 149;

/** How a buyer at this place can get items of electronics: by one delivery, or by picking them up at a seller. */
export function electronicsOffers(world: World, items: Item[], position: Position) {
  const saoLuis = found(cities.find(({ name }) => name === 'São Luís'));
  const isNear = distance(saoLuis.position, position) <= 100;
  const includes = (number: number) => items.some(({ item }) => item === number);
  return {
    delivery: isNear && !includes(neverDelivered) ? deliveryOffer(world, items) : {},
    pickup: { options: isNear && !includes(neverHandedOut) ? pickupOffers(world, items) : [] },
  };
}

function deliveryOffer(world: World, items: Item[]) {
  const sender = world.store(senderOf(found(items.at(0))));
  return {
    market: { information_delivery: sender.information_delivery },
    // The checkout must send all of this back.
    delivery_data: {
      quote: 'q-123',
      content: { delivery_tax: world.electronicsFee, items: productsAt(sender.id, items) },
    },
  };
}

function pickupOffers(world: World, items: Item[]) {
  return sellers.map((seller) => {
    const { id, company_name, full_address, information_pickup, coordinates } = world.store(seller);
    return {
      market: { id, company_name, full_address, information_pickup, coordinates },
      items: productsAt(id, items),
    };
  });
}

/** The ids that the items have at one seller. */
function productsAt(seller: number, items: Item[]): { id: number }[] {
  return items.map(({ item }) => ({ id: productId(seller, item) }));
}

/** Takes the same item from another seller, or gets it in another way. The chosen model stays. */
export function swapOffer(world: World, line: CartLine, offer: number, deliveryType: DeliveryType): void {
  const { references } = world.product(line.product);
  const model = references.findIndex(({ id }) => id === line.reference);
  const product = world.product(offer);
  Object.assign(line, { product: product.id, reference: product.references[model]?.id, deliveryType });
}

/** One package for each seller and way of delivery, in the order of the lines. Each package keeps its id. */
export function packagesOf(world: World, cart: Cart): (Cart & { deliveryType: DeliveryType })[] {
  const sellerOf = ({ product }: CartLine) => {
    const { market } = world.product(product);
    return market === electronicsStore ? senderOf(world.itemOf(product)) : market;
  };
  const wayOf = (line: CartLine) => `${sellerOf(line)},${line.deliveryType ?? 'delivery'}`;
  return [...Map.groupBy(cart.lines, wayOf)].map(([way, lines]) => ({
    ...cart,
    store: sellerOf(lines[0]),
    deliveryType: lines[0].deliveryType ?? 'delivery',
    id: (cart.packageIds[way] ??= ++world.lastIds.cart),
    lines,
    coupon: undefined,
  }));
}

/** The seller who sends an item that was put into the cart without choosing one. */
function senderOf({ item }: Item): number {
  return item <= 142 ? sellers[0] : sellers[1];
}
