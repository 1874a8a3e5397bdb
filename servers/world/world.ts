import { type Cart, cartRecord } from './carts.ts';
import { demoCredits, demoTitles } from './credit.ts';
import { found } from './found.ts';
import { demoItems, type Item } from './items.ts';
import { demoPeople, documentOf, type Person } from './people.ts';
import { type Product, productId, productOf, sells } from './products.ts';
import { demoCustomerAddresses, demoCustomers } from './sales-force.ts';
import { demoStores, type Store } from './stores.ts';
import { digits, plain } from './text.ts';

/** Everything that the servers know, in the state of one demo or one test. */
export class World {
  /** The app asks for an update when it is older. */
  minimalVersion = '1.0.0';
  people = structuredClone(demoPeople());
  stores = demoStores();
  /** What the stores sell, at the same prices. */
  items = demoItems();
  /** Counts that differ from the item's own, by product id. */
  stock: Record<number, number> = {};
  /** Favourite stores of the home tab, by document. */
  favoriteStores: Record<string, number> = {};
  /** Whom the salesperson serves. */
  customers = demoCustomers();
  customerAddresses = demoCustomerAddresses();
  carts: Cart[] = [];
  credits = demoCredits();
  titles = demoTitles();

  /** Somebody of the demo by first name, "marina". */
  person(name: string): Person {
    return found(
      this.people.find(({ user }) => plain(user.first_name) === plain(name)),
      `person called ${name}`,
    );
  }

  /** By the header that the app sends, "token demo-token-1". */
  personWithToken(authorization?: string): Person | undefined {
    return this.people.find(({ token }) => authorization === `token ${token}`);
  }

  /** By e-mail in any case, CPF or CNPJ, with or without mask. */
  personKnownAs(name: string): Person | undefined {
    const document = digits(name);
    return this.people.find(
      ({ user }) =>
        user.email === name.toLowerCase() ||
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

  /** Everything that a store has on its shelves, in the order of the demo list. */
  productsOf(store: Store): Product[] {
    return this.items.filter((item) => sells(store, item)).map((item) => this.productAt(store, item));
  }

  /** By its id, 101007. */
  product(id: number): Product {
    const store = this.store(Math.floor(id / 1000));
    const item = this.item(id % 1000);
    return this.productAt(store, found(sells(store, item) ? item : undefined, `product ${id}`));
  }

  /** Puts so many of an item into somebody's open cart of a store. */
  putInCart(
    name: string,
    { market, item, quantity }: { market: number; item: number; quantity: number },
  ): Cart {
    const { user } = this.person(name);
    const document = documentOf(user);
    let cart = this.carts.find((cart) => cart.document === document && cart.store === market);
    if (!cart) {
      cart = { id: 700 + this.carts.length, owner: user.id, document, store: market, lines: [] };
      this.carts.push(cart);
    }
    cart.lines.push({ id: cart.id * 100 + cart.lines.length, product: productId(market, item), quantity });
    return cart;
  }

  cartRecord(cart: Cart) {
    return cartRecord(cart, this.store(cart.store), (id) => this.product(id));
  }

  private productAt(store: Store, item: Item): Product {
    const stock = this.stock[productId(store.id, item.item)] ?? item.stock;
    return productOf(item, store, stock, this.items);
  }
}
