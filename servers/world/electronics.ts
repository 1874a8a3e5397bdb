import type { Cart, CartLine, DeliveryType } from './carts.ts';
import { found } from './found.ts';
import type { Item } from './items.ts';
import { cities, distance, type Position } from './places.ts';
import { productId } from './products.ts';
import { electronicsStore } from './stores.ts';
import type { World } from './world.ts';

const sellers = [401, 402];

/** How items can get to somebody at a place. Each offer is the product id at its seller. */
export function electronicsOffers(world: World, items: Item[], position: Position) {
  const near = distance(found(cities.find(({ name }) => name === 'São Luís')).position, position) <= 100;
  const offersOf = (seller: number) => items.map(({ item }) => ({ id: productId(seller, item) }));
  const sender = world.store(senderOf(found(items.at(0))));
  const delivery = {
    market: { information_delivery: sender.information_delivery },
    // The checkout must hand all of this back.
    delivery_data: {
      quote: 'q-123',
      content: { delivery_tax: world.electronicsFee, items: offersOf(sender.id) },
    },
  };
  const options = sellers.map((seller) => {
    const { id, company_name, full_address, information_pickup, coordinates } = world.store(seller);
    return {
      market: { id, company_name, full_address, information_pickup, coordinates },
      items: offersOf(id),
    };
  });
  const without = (number: number) => near && items.every(({ item }) => item !== number);
  return { delivery: without(141) ? delivery : {}, pickup: { options: without(149) ? options : [] } };
}

/** The same item from another seller, or by another way. */
export function swapOffer(world: World, line: CartLine, offer: number, deliveryType: DeliveryType): void {
  const { references } = world.product(line.product);
  const model = references.findIndex(({ id }) => id === line.reference);
  const product = world.product(offer);
  Object.assign(line, { product: product.id, reference: product.references[model]?.id, deliveryType });
}

/** One package for each seller and way of delivery, in the order of the lines. Each keeps its id. */
export function packagesOf(world: World, cart: Cart): (Cart & { deliveryType: DeliveryType })[] {
  const wayOf = ({ product, deliveryType = 'delivery' }: CartLine) => {
    const { market } = world.product(product);
    return { store: market === electronicsStore ? senderOf(world.itemOf(product)) : market, deliveryType };
  };
  const groups = Map.groupBy(cart.lines, (line) => Object.values(wayOf(line)).join());
  return [...groups].map(([way, lines]) => ({
    ...cart,
    ...wayOf(lines[0]),
    id: (cart.packageIds[way] ??= ++world.lastIds.cart),
    lines,
    coupon: undefined,
  }));
}

function senderOf({ item }: Item): number {
  return item <= 142 ? sellers[0] : sellers[1];
}
