/*
 * Puts a signed-in person into a store, on services that run against the test's own servers. The
 * phone's stores and HTTP client replace the app's in the TestBed, the person and their sale
 * profile are stored, and only then are the market and visit services injected. The returned
 * helpers share that one visit: `enter` moves it to another store, `buyFor` changes its customer,
 * and `listed` prices for its buyer unless given another.
 */
import { TestBed } from '@angular/core/testing';
import type { SellerCustomer } from '../app/account/user.model';
import { CartChangesService } from '../app/cart/cart-changes.service';
import { CartService } from '../app/cart/cart.service';
import { PageStoreService } from '../app/device/page-store.service';
import { StorageService } from '../app/device/storage.service';
import { VisitService } from '../app/markets/visit.service';
import { MarketService } from '../app/markets/market.service';
import { ListPricesService } from '../app/products/list-prices.service';
import type { Product } from '../app/products/product.model';
import { ProductService } from '../app/products/product.service';
import { HttpService } from '../app/shell/core/http.service';
import { PersonalDataService } from '../app/shell/core/personal-data.service';
import { ToastService } from '../app/shell/core/toast.service';
import { onlinePhone } from './test-phone';

/** Somebody of the demo in a store of the stand-in, with the app's real services. */
export async function shopping(name = 'marina', store = 101) {
  const phone = await onlinePhone();
  const { world } = phone.servers;
  // Has to precede the first `inject`, after which the TestBed takes no more providers.
  TestBed.configureTestingModule({
    providers: [
      { provide: HttpService, useValue: phone.http },
      { provide: StorageService, useValue: phone.storage },
      { provide: PageStoreService, useValue: phone.pageStore },
      { provide: PersonalDataService, useValue: phone.personalData },
      { provide: ToastService, useValue: phone.toast },
    ],
  });
  await phone.signIn(name);
  await phone.storage.set('externalProfile', world.person(name).user.external_sale_profile);
  const markets = TestBed.inject(MarketService);
  const visits = TestBed.inject(VisitService);

  async function enter(id: number): Promise<void> {
    visits.begin(await visits.prepare(await markets.getMarketDetail(id)));
    visits.enter(id);
  }

  /** From now on the signed-in salesperson buys for this customer, whose document is answered. */
  async function buyFor(customerId: number): Promise<string> {
    // The id must be among the world's customers: the cast hides a miss from the compiler.
    const customer = world.customers.find(({ id }) => id === customerId) as SellerCustomer;
    await visits.serve(visits.buyer().market!.id, { customer });
    return customer.document;
  }

  /** An item of the demo as the current store's lists show it. */
  async function listed(item: number, buyer = visits.buyer()): Promise<Product> {
    const { id, product_markets } = markets.currentMarket!;
    // Product ids are built from the first of `product_markets`, or from the market's own id if
    // that is missing or empty: item 7 under 101 is 101 * 1000 + 7 = 101007.
    const detail = TestBed.inject(ProductService).getProductDetail(
      Number(product_markets?.at(0) ?? id) * 1000 + item,
    );
    return (await TestBed.inject(ListPricesService).withListPrices([await detail], buyer))[0];
  }

  // The cart services are injected after this, so they start with a visit under way.
  await enter(store);
  const cartService = TestBed.inject(CartService);
  const changes = TestBed.inject(CartChangesService);
  return { ...phone, world, visits, cartService, changes, enter, buyFor, listed };
}
