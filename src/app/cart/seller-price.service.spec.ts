import { TestBed } from '@angular/core/testing';
import { shopping } from '../../testing/test-shop';
import { PriceVariationService } from '../products/price-variation.service';
import { ModalController } from '../shell/core/modal-controller';
import { cardEntry } from './cart-entries';
import { productLine } from './change-subject';
import type { WantedLine } from './line-of';
import { SellerPriceService } from './seller-price.service';

async function selling() {
  const { PriceVariationModal } = await import('../products/price-variation/price-variation.modal');
  TestBed.overrideProvider(ModalController, { useValue: {} });
  const shop = await shopping('renata', 109);
  const document = await shop.buyFor(601);
  const product = await shop.listed(33);
  const prices = TestBed.inject(PriceVariationService);
  const ask = (price: number, wanted?: WantedLine) => {
    vi.spyOn(PriceVariationModal, 'open').mockResolvedValue(price);
    return TestBed.inject(SellerPriceService).priceVariation(product, undefined, wanted);
  };
  const shown = () => prices.customPriceOf(product, shop.cartService.carts());
  return {
    ...shop,
    product,
    prices,
    ask,
    shown,
    document,
    held: () => shop.world.cart('renata', 109, document).items[0],
  };
}

it("sends a price chosen on the shelf with the add, and shows it for that customer's cart only", async () => {
  const { ask, shown, held, product, prices, cartService, visits, buyFor, storage } = await selling();
  await ask(45);
  await cartService.add(visits.buyer(), {
    products: [cardEntry(product, { quantity: 2, customPrice: shown() })],
  });
  const [cart] = await cartService.cartLoad();
  await prices.removeCustomPriceProducts();
  expect([shown(), held().price]).toEqual([45, 45]);

  await buyFor(602);
  await cartService.cartLoad();
  expect(shown()).toBeUndefined();
  await cartService.clearItem(cart.id, cart.items[0].id, product.id);
  expect(await storage.get('customPriceProductCart')).toBeNull();
});

it('changes the price of a line, and keeps none that the cart refuses', async () => {
  const { ask, shown, held, world, document } = await selling();
  world.putInCart('renata', { market: 109, item: 33, quantity: 3, document });
  expect(await ask(50)).toBe(true);
  expect(await ask(99)).toBe(false);
  expect(shown()).toBe(50);
  expect(held()).toMatchObject({ price: 50, quantity: 3 });
  // Another model than that of the line.
  expect(await ask(45, { model: { id: 7 } })).toBe(true);
  expect(held().price).toBe(50);
});

it('asks a salesperson first for whom the price is', async () => {
  const { ask, visits } = await selling();
  const { CustomerPickerModal } = await import('../seller/customer-picker/customer-picker.modal');
  const choice = vi.spyOn(CustomerPickerModal, 'open').mockResolvedValue(undefined);
  await visits.serve(109, {});
  expect(await ask(50)).toBe(false);
  await vi.waitFor(() => expect(choice).toHaveBeenCalled());
});

it('forgets the price of a line once an add without it has taken it away', async () => {
  const { ask, shown, held, world, document, product, prices, cartService, visits } = await selling();
  world.putInCart('renata', { market: 109, item: 33, quantity: 3, document });
  await ask(50);
  await prices.removeCustomPriceProducts();
  await cartService.add(visits.buyer(), { products: [{ id: product.id, quantity: 1, additionals: [] }] });
  expect([shown(), held().price]).toEqual([undefined, 38.9]);
});

it('remembers the price of an add whose answer is lost', async () => {
  const { shown, held, product, prices, servers, cartService, changes, visits } = await selling();
  const products = [cardEntry(product, { quantity: 2, customPrice: 45 })];
  servers.answerNext({ path: '/commerce/api/cart/add-items', lose: true });
  const wish = { buyer: visits.buyer(), about: productLine(product) };
  await changes.once(wish, products, () => cartService.add(wish.buyer, { products }));
  await changes.settled();
  await prices.removeCustomPriceProducts();
  expect([shown(), held().price]).toEqual([45, 45]);
});

it.each([
  { max_price: 0 },
  { campaignsData: { id: 1 } },
  { use_wholesale_rule: true },
  { vendaro_campaign: {} },
])('lets nobody ask his own price for %o', async (fields) => {
  const { prices, product } = await selling();
  expect(prices.haveVariablePrice(product)).toBe(true);
  expect(prices.haveVariablePrice({ ...product, ...(fields as object) })).toBe(false);
});
