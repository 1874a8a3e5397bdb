import { cartFor, lineFor } from './cart-changes.ts';
import type { Cart, CartLine } from './carts.ts';
import { crowdItems, isCrowded } from './crowd.ts';
import { putCrowdOrders, putDemoOrders } from './demo-orders.ts';
import { type OrderRecord, orderRecord } from './order-record.ts';
import { advance } from './orders.ts';
import { type PlannedOrder, putOrder } from './past-orders.ts';
import { documentOf } from './people.ts';
import { productId } from './products.ts';
import { digits } from './text.ts';
import { World } from './world.ts';

/** A cart line that a test starts with. It passes none of the checks of a product that the app adds. */
interface PlannedLine extends Partial<Omit<CartLine, 'id' | 'product'>> {
  market: number;
  item: number;
  quantity: number;
  /** The store that sends it, when that is another one, such as a distribution centre. */
  from?: number;
  /** For whom the person buys: the document of a salesperson's or partner's customer. */
  document?: string;
  /** How long ago the cart was last changed. */
  hoursOld?: number;
}

/** The world with its orders of the past, and what a demo or a test may do to it from outside. */
export class DemoWorld extends World {
  constructor() {
    super();
    putDemoOrders(this);
  }

  /** Puts so many of an item into somebody's open cart of a store. */
  putInCart(name: string, { market, item, from, document, hoursOld = 0, ...more }: PlannedLine): Cart {
    const { user } = this.person(name);
    const store = this.store(market);
    const product = this.product(productId(from ?? store.product_markets.at(0) ?? market, item));
    const cart = cartFor(
      this,
      { owner: user.id, document: digits(document ?? documentOf(user)) },
      store,
      product,
    );
    const line = lineFor(this, cart, {
      product: product.id,
      reference: more.reference,
      campaign: more.campaign,
    });
    Object.assign(line, more, { quantity: line.quantity + more.quantity });
    cart.changedAt = Date.now() - hoursOld * 3_600_000;
    return cart;
  }

  /** Moves an order to its next status, or to the one given. The next status of an unpaid order is paid. */
  advance(id: number, status?: number): OrderRecord {
    advance(this, this.placedOrder(id), status);
    return this.order(id);
  }

  /** Gives somebody an order of any day and in any status. */
  putOrder(name: string, plan: PlannedOrder = {}): OrderRecord {
    return orderRecord(putOrder(this, name, plan));
  }

  /** For measuring: 3,000 more groceries in store 101; for Marina a cart of a hundred and 500 finished orders. */
  crowd(): void {
    if (isCrowded(this.items)) return;
    const more = crowdItems(this.items, 101, 3000);
    this.items.push(...more);
    for (const { item } of more.slice(0, 100)) this.putInCart('marina', { market: 101, item, quantity: 1 });
    putCrowdOrders(this, 'marina', 500);
  }
}
