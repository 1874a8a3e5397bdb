import { type CartRecord, cartRecord } from './cart-record.ts';
import type { Cart } from './carts.ts';
import { demoCredits, demoTitles } from './credit.ts';
import { demoStores } from './demo-stores.ts';
import { found } from './found.ts';
import { demoItems, type Item } from './items.ts';
import { newestFirst, type Order, type OrderRecord, orderRecord, type Subscription } from './order-record.ts';
import { demoPeople, documentOf, type Person } from './people.ts';
import { type Product, productId, productOf, sells, storeAndItem } from './products.ts';
import { demoCustomerAddresses, demoCustomers } from './sales-force.ts';
import type { Store } from './stores.ts';
import { digits, plain } from './text.ts';

/** Everything that the servers know, in the state of one demo or one test. */
export class World {
  /** An app that is older asks its user to update it. */
  minimalVersion = '1.0.0';
  people = structuredClone(demoPeople());
  stores = demoStores();
  /** What the stores sell. An item costs the same in all of them. */
  items = demoItems();
  /** What a delivery of electronics costs. Null, too, says that it is free. */
  electronicsFee: number | null = 24.9;
  /** How many there are of a product, by its id, where that differs from its item's `stock`. */
  stock: Record<number, number> = {};
  /** The store that the home tab shows each customer, by his document. */
  favoriteStores: Record<string, number> = {};
  /** The companies and people whom the salesperson serves. */
  customers = demoCustomers();
  customerAddresses = demoCustomerAddresses();
  carts: Cart[] = [];
  /** The last id that was given to a record of each kind. */
  lastIds = { cart: 699, line: 70_000, order: 5000, card: 500, credit: 100, subscription: 0, token: 0 };
  /** The lines of text of each quote that a seller has made of a cart. */
  quotes: string[][] = [];
  orders: Order[] = [];
  subscriptions: Subscription[] = [];
  /** The codes that VR and Ticket have given and not yet taken back. */
  unusedCodes = new Set<string>();
  /** The cards that VR has captured, by token. */
  vrCards: Record<string, { ultimos4_digitos: string; bin: string }> = {};
  credits = demoCredits();
  titles = demoTitles();

  /** Somebody of the demo by first name, "marina". */
  person(name: string): Person {
    return found(
      this.people.find(({ user }) => plain(user.first_name) === plain(name)),
      `person called ${name}`,
    );
  }

  /** `authorization` is the header that the app sends, "token demo-token-1". */
  personWithToken(authorization?: string): Person | undefined {
    return this.people.find(({ token }) => authorization === `token ${token}`);
  }

  /** Finds somebody by his e-mail in upper or lower case, or by his CPF or CNPJ with or without mask. */
  personKnownAs(name: string): Person | undefined {
    const document = digits(name);
    return this.people.find(
      ({ user }) =>
        user.email.toLowerCase() === name.toLowerCase() ||
        (document !== '' && [user.cpf, user.company?.cnpj].some((own) => own && digits(own) === document)),
    );
  }

  store(id: number | string): Store {
    return found(
      this.stores.find((store) => store.id === Number(id)),
      `store ${id}`,
    );
  }

  item(number: number): Item {
    return found(this.items[number - 1], `item ${number}`);
  }

  /** All products of a store, in the order of products.csv. */
  productsOf(store: Store): Product[] {
    return this.items.filter((item) => sells(store, item)).map((item) => this.productAt(store, item));
  }

  product(id: number): Product {
    const store = this.store(storeAndItem(id).store);
    const item = this.itemOf(id);
    return this.productAt(store, found(sells(store, item) ? item : undefined, `product ${id}`));
  }

  itemOf(product: number): Item {
    return this.item(storeAndItem(product).item);
  }

  /** Somebody's open carts in a store as the app gets them. `document` is that of the customer for whom he buys. */
  cartsOf(name: string, market: number, document?: string): CartRecord[] {
    const { user } = this.person(name);
    return this.openCarts(user.id, digits(document ?? documentOf(user)), market).map((cart) =>
      cartRecord(this, cart),
    );
  }

  /** The first of `cartsOf`, which must exist. */
  cart(name: string, market: number, document?: string): CartRecord {
    return found(this.cartsOf(name, market, document).at(0), `cart of ${name} in store ${market}`);
  }

  openCarts(owner: number, document: string, store: number): Cart[] {
    return this.carts.filter(
      (cart) => cart.owner === owner && cart.document === document && cart.store === store,
    );
  }

  /** Somebody's purchases and sales as the app gets them, newest first. */
  ordersOf(name: string): OrderRecord[] {
    return this.ordersBy(this.person(name)).map(orderRecord);
  }

  order(id: number): OrderRecord {
    return orderRecord(this.placedOrder(id));
  }

  /** Somebody's purchases and sales as the servers hold them, newest first. */
  ordersBy({ user }: Person): Order[] {
    return newestFirst(this.orders.filter(({ cart }) => cart.owner === user.id));
  }

  protected placedOrder(id: number): Order {
    return found(
      this.orders.find(({ record }) => record.id === id),
      `order ${id}`,
    );
  }

  private productAt(store: Store, item: Item): Product {
    const stock = this.stock[productId(store.id, item.item)] ?? item.stock;
    return productOf(item, store, stock, this.items);
  }
}
