import { Injectable, signal } from '@angular/core';
import { BehaviorSubject, filter, map, pairwise } from 'rxjs';
import { StorageService } from '../device/storage.service';
import type { Buyer } from '../markets/buyer';
import { VisitService } from '../markets/visit.service';
import { recordsOf } from '../shell/core/records-of';
import type { Product, ProductId } from './product.model';

/** A seller's own price of one unit. */
interface CustomPrice {
  id: ProductId;
  price: number;
  quantity?: number;
}

interface BuyersCart {
  id: number | string;
  items: { product: Pick<Product, 'id'> }[];
}

/** The prices that were sent to one cart. */
interface CartPrices {
  cartId: number | string;
  products: CustomPrice[];
}

/**
 * The prices that a seller asks in place of the store's. They are stored on the phone, and read here from signals, so
 * that a card can use them in a `computed`.
 */
@Injectable({ providedIn: 'root' })
export class PriceVariationService {
  private readonly byProduct = signal<CustomPrice[]>([]);
  private readonly byCart = signal<CartPrices[]>([]);
  private readonly customProductIdChange = new BehaviorSubject<ProductId>('');

  constructor(
    private readonly storage: StorageService,
    private readonly visits: VisitService,
  ) {
    // Reads what the last launch has left on the phone.
    void this.changeProducts((prices) => prices);
    void this.changeCarts((carts) => carts);
    // A price that a salesperson has chosen for one customer isn't asked of his next one in the same store.
    visits.visit$
      .pipe(
        filter((visit) => !!visit),
        map(({ market, customer }) => ({ store: market.id, customer: customer?.document })),
        pairwise(),
        filter(([former, now]) => former.store === now.store && former.customer !== now.customer),
      )
      .subscribe(() => void this.removeCustomPriceProducts());
  }

  /** Whether the buyer may ask a price of his own for the product. */
  haveVariablePrice(product: Product, buyer: Buyer = this.visits.buyer()): boolean {
    const { market, isSeller, user } = buyer;
    const isSalesperson = isSeller && (!!market?.is_salesforce_flow || !!market?.is_salesforce_galpori);
    const isPartner = !!user?.c2c_seller && !!market?.c2c_has_seller_commission;
    const hasOtherPrice =
      !!product.segmented_campaign ||
      !!product.campaignsData?.id ||
      !!product.vendaro_campaign ||
      product.use_wholesale_rule;
    return (isSalesperson || isPartner) && !!product.max_price && !hasOtherPrice;
  }

  /**
   * The price that was sent to one of the buyer's carts, else the one chosen for a product that is in none yet. A price
   * ends with its line, on whichever phone that was deleted.
   */
  haveCustomPriceProduct(productId: ProductId, carts: BuyersCart[]): CustomPrice | undefined {
    const sent = carts
      .filter(({ items }) => items.some(({ product }) => same(product.id, productId)))
      .flatMap(({ id }) => this.getCustomPriceProductCarts(id))
      .flatMap(({ products }) => products);
    return sent.find(({ id }) => same(id, productId)) ?? this.getCustomPriceProduct(productId);
  }

  /** The seller's price that is shown for a product and sent with it, where he may ask one. */
  customPriceOf(product: Product, carts: BuyersCart[], buyer?: Buyer): number | undefined {
    if (!this.haveVariablePrice(product, buyer)) return undefined;
    return this.haveCustomPriceProduct(product.id, carts)?.price;
  }

  getCustomPriceProduct(productId: ProductId): CustomPrice | undefined {
    return this.byProduct().find(({ id }) => same(id, productId));
  }

  setCustomPriceProducts({ id }: Pick<Product, 'id'>, price: number): Promise<void> {
    return this.changeProducts((prices) => uniqueCustomPriceProduct([...prices, { id, price }]));
  }

  removeCustomPriceProducts(): Promise<void> {
    return this.changeProducts(() => []);
  }

  removeCustomPriceProduct(productId: ProductId): Promise<void> {
    return this.changeProducts((prices) => prices.filter(({ id }) => !same(id, productId)));
  }

  /** Of one cart, or of all. */
  getCustomPriceProductCarts(cartId?: number | string): CartPrices[] {
    return cartId ? this.byCart().filter((cart) => same(cart.cartId, cartId)) : this.byCart();
  }

  /** The first cart that holds a price for the product, or "". */
  getCartItemByProductId(productId: ProductId): number | string {
    return this.byCart().find(({ products }) => products.some(({ id }) => same(id, productId)))?.cartId ?? '';
  }

  setCustomPriceProductCart(cartId: number | string, items: CustomPrice[]): Promise<void> {
    return this.changeCarts((carts) => {
      const known = carts.find((cart) => same(cart.cartId, cartId))?.products ?? [];
      const products = uniqueCustomPriceProduct([...known, ...items]);
      return uniqueCustomPriceProductCart([...carts, { cartId, products }]);
    });
  }

  removeCustomPriceProducsCart(cartId: number | string): Promise<void> {
    return this.changeCarts((carts) => carts.filter((cart) => !same(cart.cartId, cartId)));
  }

  removeCustomPriceProductCartItem(cartId: number | string, productId: ProductId): Promise<void> {
    const without = (cart: CartPrices) => ({
      ...cart,
      products: cart.products.filter(({ id }) => !same(id, productId)),
    });
    return this.changeCarts((carts) =>
      carts
        .map((cart) => (same(cart.cartId, cartId) ? without(cart) : cart))
        .filter(({ products }) => products.length > 0),
    );
  }

  /** No screen reads it. */
  setCustomProductId(productId: ProductId): Promise<void> {
    this.customProductIdChange.next(productId);
    return this.storage.set('customProductId', productId);
  }

  private async changeProducts(change: (prices: CustomPrice[]) => CustomPrice[]): Promise<void> {
    this.byProduct.set(await this.updateStored('customPriceProducts', (stored) => change(pricesIn(stored))));
  }

  private async changeCarts(change: (carts: CartPrices[]) => CartPrices[]): Promise<void> {
    this.byCart.set(await this.updateStored('customPriceProductCart', (stored) => change(cartsIn(stored))));
  }

  /** An empty list removes the key. */
  private async updateStored<T>(
    key: 'customPriceProducts' | 'customPriceProductCart',
    change: (stored: unknown[]) => T[],
  ): Promise<T[]> {
    const list = await this.storage.update<T[] | null>(key, (stored) => {
      const changed = change(Array.isArray(stored) ? stored : []);
      return changed.length > 0 ? changed : null;
    });
    return list ?? [];
  }

  // No screen calls what follows: all prices at once, and the product whose price was changed last.

  readonly wasCustomProductIdChange = this.customProductIdChange.asObservable();

  getCustomPriceProducts(): CustomPrice[] {
    return this.byProduct();
  }

  /** The product whose price was changed last. */
  getCustomProductId(): Promise<ProductId | null> {
    return this.storage.get('customProductId');
  }

  removeCustomProductId(): Promise<void> {
    return this.storage.remove('customProductId');
  }
}

/** Keeps one price for each product: the last one given, in the place of the first. */
function uniqueCustomPriceProduct(prices: CustomPrice[]): CustomPrice[] {
  return [...new Map(prices.map((price) => [String(price.id), price])).values()];
}

/** Keeps one record for each cart: the last one given, in the place of the first. */
function uniqueCustomPriceProductCart(carts: CartPrices[]): CartPrices[] {
  return [...new Map(carts.map((cart) => [String(cart.cartId), cart])).values()];
}

function pricesIn(list: unknown): CustomPrice[] {
  return recordsOf<CustomPrice>(list, 'id', ({ price }) => typeof price === 'number');
}

function cartsIn(list: unknown): CartPrices[] {
  const carts = recordsOf<CartPrices>(list, ({ products }) => Array.isArray(products));
  return carts.map((cart) => ({ ...cart, products: pricesIn(cart.products) }));
}

/** The index writes ids as text, the cart as numbers. */
function same(one: number | string, other: number | string): boolean {
  return String(one) === String(other);
}
