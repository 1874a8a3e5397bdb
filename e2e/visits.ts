import type { Locator, Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { cartRecord } from '../servers/world/cart-record.ts';
import { documentOf } from '../servers/world/people.ts';
import { productId } from '../servers/world/products.ts';
import { speakAsAsked } from './dialects.ts';
import { expect } from './fixture.ts';
import { amountIn, button, buttonWith, reais } from './screen.ts';
import { dock } from './shop.ts';
import { signIn } from './sign-in.ts';
import { chooseCustomer, withoutPopUps } from './wholesale.ts';

/** Somebody of the demo on his way into a store. */
export interface Visit {
  page: Page;
  servers: Servers;
  who: string;
  store: number;
  /** For whom a salesperson buys. */
  soldTo?: string;
}

export const nameOf = ({ servers, store }: Pick<Visit, 'servers' | 'store'>) =>
  servers.world.store(store).company_name;

/** The front of a store or of a distribution centre. Those of former stores lie hidden under it. */
export const front = (page: Page) =>
  page.locator('orvo-market-detail, app-market-detail-force-of-sales').filter({ visible: true });

/** The first item on the shelves of a store, one that was bought there before, and who sold that. */
function goodsOf({ store }: Pick<Visit, 'store'>) {
  return store === 110 ? { first: 135, former: 136, seller: 401 } : { first: 1, former: 42, seller: store };
}

export const rice = 'Arroz branco tipo 1';

/** The ways into a store. Each starts the app and ends where the customer finds himself in the store. */
export const ways = {
  async list(visit: Visit) {
    await visit.page.goto(`/tabs/market/category/${visit.servers.world.store(visit.store).category_id}`);
    await button(visit.page.locator('vendaro-market-card'), nameOf(visit)).click();
  },

  async address({ page, store }: Visit) {
    await page.goto(`/tabs/market/market-detail/${store}`);
  },

  async favourite({ page, servers, who, store }: Visit) {
    servers.world.favoriteStores[documentOf(servers.world.person(who).user)] = store;
    await page.goto('/');
    await button(page, /^(Compre|Venda) online/).click();
  },

  /** By a kind of store on the home tab to which this one alone belongs. */
  async category({ page, servers, store }: Visit) {
    const { category_id, image } = servers.world.store(store);
    const only = { category_id, name: 'Uma só loja', image, market: { id: store } };
    servers.answerNext({ path: '*/market/category/list/*', status: 200, body: [only], times: 2 });
    await page.goto('/');
    await button(page, only.name).click();
  },

  async search(visit: Visit) {
    await button(await found(visit), 'Entrar').click();
  },

  async tile(visit: Visit) {
    await button(await found(visit), `Ver ${rice}`).click();
  },

  async favourites(visit: Visit) {
    visit.servers.world.person(visit.who).favorites = [visit.store];
    await visit.page.goto('/tabs/favorites');
    await button(visit.page, nameOf(visit)).click();
  },

  async map(visit: Visit) {
    const [latitude, longitude] = visit.servers.world.store(visit.store).position;
    await visit.page.context().setGeolocation({ latitude, longitude });
    await visit.page.goto('/borcelo-go');
    await button(visit.page, nameOf(visit)).click();
    await button(visit.page, 'Entrar na loja').click();
  },

  async order(visit: Visit) {
    await visit.page.goto(`/tabs/orders/${formerOrder(visit).id}`);
    await button(visit.page, 'Visitar loja').click();
  },

  async repurchase(visit: Visit) {
    const { id, c2c_customer } = formerOrder(visit);
    await visit.page.goto(`/tabs/orders/${id}`);
    await button(visit.page, 'Comprar novamente').click();
    if (c2c_customer) await button(visit.page, 'Manter o mesmo cliente do pedido').click();
  },

  async savedOrder(visit: Visit) {
    formerOrder(visit);
    await visit.page.goto(`/tabs/orders/saved/${visit.store}`);
    await button(visit.page, 'Recomprar').click();
    await button(visit.page, 'Confirmar').click();
  },

  async storeMessage(visit: Visit) {
    await visit.page.goto('/');
    await openMessage(visit, 'HomeMarket');
  },

  async productMessage(visit: Visit) {
    await visit.page.goto('/');
    await openMessage(visit, 'Product', 1);
  },
};

/** Ways that only salespeople and partners have. */
export const ownWays = {
  async greeting({ page }: Visit) {
    await page.goto('/');
    await button(page, /^Olá, .* nas vendas\.$/).click();
    await chooseCustomer(page, 'Empório Lagoa Azul', 'Galpori CD São Luís');
  },

  async partnerArea(visit: Visit) {
    await visit.page.goto('/');
    await button(visit.page, /^acesse a sua área de/).click();
    await button(visit.page.locator('app-modal-escolha-dover-eletro'), nameOf(visit)).click();
  },
};

export type Way = keyof typeof ways;

/** Opens a push message about a store or about an item there, once the push service knows the phone. */
export async function openMessage(
  { page, servers, store }: Pick<Visit, 'page' | 'servers' | 'store'>,
  type: string,
  item?: number,
): Promise<void> {
  const { slug, product_markets } = servers.world.store(store);
  const id = item && productId(product_markets.at(0) ?? store, item);
  await expect.poll(() => servers.receivedAt('POST', '/commerce/auth/notification')).not.toEqual([]);
  await tapMessage(page, { type, key: `${slug}/${id ?? ''}` });
}

/** Loads the app anew, until it hears of messages again. */
export async function reload(page: Page): Promise<void> {
  const registration = page.waitForRequest('**/auth/notification');
  await page.reload();
  await registration;
}

/** As the push service tells the app when the customer taps a message. */
export function tapMessage(page: Page, message: object): Promise<boolean> {
  return page.evaluate((detail) => dispatchEvent(new CustomEvent('push-opened', { detail })), message);
}

/** Searches all stores for this one's first item. Answers the store's box among the results. */
async function found(visit: Visit): Promise<Locator> {
  const { page, servers } = visit;
  const { name } = servers.world.item(goodsOf(visit).first);
  await page.goto(`/tabs/market?searchType=menuSearch&searchString=${encodeURIComponent(name)}`);
  return page
    .locator('search-product-list article')
    .filter({ has: page.getByRole('heading', { name: nameOf(visit) }) });
}

function formerOrder(visit: Visit) {
  const { former, seller: market } = goodsOf(visit);
  const { servers, who, soldTo } = visit;
  const differs = { title: 'Compra do mês' };
  return servers.world.putOrder(who, { market, status: 6, items: [[former, 1]], soldTo, differs });
}

/** Somebody in a store, and what its first item costs him there. */
export interface Buyer extends Pick<Visit, 'who' | 'store' | 'soldTo'> {
  price: string;
}

/**
 * Signs somebody in to a fresh world. Rice costs 27,90 in it, and 24,90 where campaign prices hold; who pays ICMS adds
 * 18 % in the stores that tell it.
 */
export async function beginAnew({ page, servers, who }: Visit): Promise<void> {
  await page.goto('about:blank');
  servers.reset();
  speakAsAsked(servers);
  Object.assign(servers.world.item(1).rules, { stored: '1:24.90', icms: '18', icmsprice: '' });
  for (const store of servers.world.stores) store.minimum_purchase_amount = 0;
  withoutPopUps(servers);
  await signIn(page, servers, who);
}

/** Where to deliver, and for whom a salesperson buys: asked by some ways, else offered on the front. */
export async function answerQuestions({ page, store, soldTo }: Visit, way: Way): Promise<void> {
  if (store === 108 && way === 'list') {
    await page.locator('vendaro-market-address-modal').getByText('Avenida dos Guarás').click();
  }
  if (!soldTo || way === 'repurchase' || store === 301) return;
  if (way === 'tile' || way === 'productMessage') await button(dock(page), 'Adicionar').click();
  else if (way !== 'list' && way !== 'favourite')
    await button(front(page).locator('app-customer-box'), /cliente/).click();
  await buttonWith(page.locator('app-modal-user-dark'), 'Lagoa Azul').click();
}

export const title = (visit: Visit) =>
  front(visit.page).getByRole('heading', { name: nameOf(visit), level: 1 });

/** Follows a message into another store and comes back, which must leave the page as it was. */
export async function awayAndBack(
  { page, servers }: Pick<Visit, 'page' | 'servers'>,
  store: number,
): Promise<void> {
  const other = title({ page, servers, store, who: '' });
  await openMessage({ page, servers, store }, 'HomeMarket');
  await expect(other).toBeVisible();
  await page.goBack();
  await expect(other).toHaveCount(0);
}

export async function openProduct(visit: Buyer & Visit, way = ''): Promise<void> {
  await expect(title(visit)).toBeVisible();
  const { name } = visit.servers.world.item(goodsOf(visit).first);
  const card = front(visit.page).locator('product-list-item', { hasText: name });
  await expect.soft(card.locator('.v-price'), `on the card ${way}`).toHaveText(`R$ ${visit.price}`);
  await card.locator('.name').click();
}

/** Taps the button of the product's page, and checks price and cart. */
export async function addProduct(visit: Buyer & Visit, way = ''): Promise<void> {
  const { page, servers, who, store, soldTo, price } = visit;
  const shown = page.locator('app-product-frame');
  // The page of an electronics product shows no total for a single unit.
  const total = shown.locator('.v-total, app-name-and-price .v-price').last();
  await expect.soft(total, `on the product's page ${way}`).toContainText(`R$ ${price}`);
  await button(shown, /^Adicionar( na sacola)?$/).click();
  await expect(shown).toHaveCount(0);

  const document = soldTo ?? documentOf(servers.world.person(who).user);
  expect(servers.world.carts, `one cart, and his own ${way}`).toMatchObject([{ document, store }]);
  const { items } = servers.world.cart(who, store, document);
  const { sku } = servers.world.item(goodsOf(visit).first);
  expect(items.map((line) => [line.sku, line.total_price])).toContainEqual([sku, amountIn(price)]);
}

export async function openCart(visit: Buyer & Visit): Promise<void> {
  await expect(title(visit)).toBeVisible();
  await front(visit.page).locator('.v-cartbar').click();
  await expectCart(visit);
}

/** The page of the cart shows what the server holds. */
export async function expectCart({ page, servers: { world } }: Visit): Promise<void> {
  const { total_price } = cartRecord(world, world.carts[0]);
  await expect(page.locator('orvo-cart-detail .v-total')).toContainText(reais(total_price));
}

/** Goes on from the warning that products may run out. */
export function passWarning(page: Page): Promise<void> {
  return button(page.locator('vendaro-of-product'), /avançar/i).click();
}
