import { Injectable } from '@angular/core';
import { AddingService } from '../cart/adding.service';
import { CartChangesService, type Send } from '../cart/cart-changes.service';
import type { ProductChoice } from '../cart/cart-entries';
import type { Cart, CartAddition, CartItem, CartLineUpdate, CartProductEntry } from '../cart/cart.model';
import { CartService } from '../cart/cart.service';
import { productLine } from '../cart/change-subject';
import { lineOf, type WantedLine } from '../cart/line-of';
import { LineQuantityService } from '../cart/line-quantity.service';
import { type Terms, unitsOf } from '../cart/quote';
import type { Buyer } from '../markets/buyer';
import type { Product, ProductId } from '../products/product.model';

/** What the customer orders with a tap on "Adicionar", as the page showed it then. */
export interface Order {
  buyer: Buyer;
  product: Product;
  /** On the counter, which may count packages. */
  quantity: number;
  terms: Terms;
  /** The id of the chosen model. */
  reference: ProductId | null;
  /** The one of the product's lines in the cart that the page is about. */
  line: WantedLine;
  /** The counter showed what that line holds, and its quantity takes the place of that. Otherwise it is added. */
  isInCart: boolean;
}

type Chosen = ProductChoice & Terms;

/** What a product page writes into its requests to the cart. */
export interface PageRequests {
  entry: (product: Product, choice: Chosen) => CartProductEntry | Promise<CartProductEntry>;
  /** What an add holds beside its products. */
  addition?: Pick<CartAddition, 'is_main'>;
  /** What the entry says beside the order: with another choice, a second try is another order. */
  choice?: unknown;
  update: (product: Product, line: CartItem, quantity: number) => CartLineUpdate;
  /** Changes of the line that an update can't make. */
  beforeUpdate?: (cart: Cart, line: CartItem) => Promise<unknown>;
}

/** Brings the order of a product page into the cart. True once it is there: a failure is told by the queue of changes. */
@Injectable({ providedIn: 'root' })
export class ProductOrderService {
  constructor(
    private readonly adds: AddingService,
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly lines: LineQuantityService,
  ) {}

  /** For a product whose line the page has shown. */
  changeLine(order: Order, requests: PageRequests): Promise<boolean> {
    const { buyer, product, line, quantity } = order;
    const send: Send = (carts, wanted) => {
      // A line's change can't carry services, so none are offered.
      const request = this.request({ ...order, quantity: wanted }, requests, {
        additionals: [],
        fromCenter: [],
      });
      return request(carts, wanted);
    };
    return this.cartChanges.now({ buyer, about: productLine(product, line), quantity }, send);
  }

  /** For any other order, with what a distribution centre adds. False, too, when the customer leaves the services. */
  async add(order: Order, requests: PageRequests, fromCenter: CartProductEntry[]): Promise<boolean> {
    const { buyer, product, line, quantity, terms, reference, isInCart } = order;
    const additionals = isInCart ? [] : await this.adds.askServices(product, quantity, buyer, terms);
    if (!additionals) return false;

    const wish = { buyer, about: productLine(product, line), more: unitsOf(quantity, terms) };
    const contents = [quantity, reference, additionals, fromCenter, requests.choice];
    const send = this.request(order, requests, { additionals, fromCenter });
    return this.cartChanges.once(wish, contents, send);
  }

  private request(
    order: Order,
    requests: PageRequests,
    { additionals, fromCenter }: { additionals: number[]; fromCenter: CartProductEntry[] },
  ): Send {
    const { buyer, product, line, terms, reference } = order;
    const units = unitsOf(order.quantity, terms);
    return async (carts) => {
      const products = [...fromCenter];
      if (units > 0) {
        const held = lineOf(carts, product, line);
        if (held) await requests.beforeUpdate?.(held.cart, held.line);
        if (held && order.isInCart) {
          const update = (quantity: number) => requests.update(product, held.line, quantity);
          await this.lines.set({ buyer, ...held }, units, update);
        } else {
          const entry = await requests.entry(product, { ...terms, quantity: units, additionals, reference });
          products.unshift(this.lines.priced(entry, product, buyer, carts));
        }
      }
      if (products.length > 0) await this.cartService.add(buyer, { products, ...requests.addition });
    };
  }
}
