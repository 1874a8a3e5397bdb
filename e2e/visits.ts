import type { Locator, Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { documentOf } from '../servers/world/people.ts';
import { productId } from '../servers/world/products.ts';
import { expect } from './fixture.ts';

/** Somebody of the demo on his way into a store. */
export interface Visit {
  page: Page;
  servers: Servers;
  who: string;
  store: number;
  /** What he has bought there before: an item. */
  bought?: number;
  /** For whom a salesperson has bought it. */
  soldTo?: string;
}

export const button = (within: Page | Locator, name: string | RegExp) =>
  within.getByRole('button', { name, exact: true });
export const nameOf = ({ servers, store }: Pick<Visit, 'servers' | 'store'>) =>
  servers.world.store(store).company_name;

/** The front of a store or of a distribution centre. Those of former stores lie hidden under it. */
export const front = (page: Page) =>
  page.locator('orvo-market-detail, app-market-detail-force-of-sales').filter({ visible: true });

/** The first product on the shelves of every store that sells food. */
export const rice = 'Arroz branco tipo 1';

/** Each begins with a start of the app and ends where the customer finds himself in the store. */
export const ways = {
  async list(visit: Visit) {
    await visit.page.goto(`/tabs/market/category/${visit.servers.world.store(visit.store).category_id}`);
    await visit.page
      .locator('vendaro-market-card')
      .getByRole('button', { name: nameOf(visit) })
      .click();
  },

  async address({ page, store }: Visit) {
    await page.goto(`/tabs/market/market-detail/${store}`);
  },

  async favourite({ page, servers, who, store }: Visit) {
    servers.world.favoriteStores[documentOf(servers.world.person(who).user)] = store;
    await page.goto('/');
    await button(page, /^(Compre|Venda) online/).click();
  },

  /** The home tab's kind of store that stands for this one. */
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

export type Way = keyof typeof ways;

/** As the push service does when the customer taps a message about a store, or about an item there. */
export async function openMessage(
  { page, servers, store }: Pick<Visit, 'page' | 'servers' | 'store'>,
  type: string,
  item?: number,
): Promise<void> {
  const { slug, product_markets } = servers.world.store(store);
  const id = item && productId(product_markets.at(0) ?? store, item);
  await expect.poll(() => servers.receivedAt('POST', '/commerce/auth/notification')).not.toEqual([]);
  const message = { type, key: `${slug}/${id ?? ''}` };
  await page.evaluate((detail) => dispatchEvent(new CustomEvent('push-opened', { detail })), message);
}

/** The store among those in which the search across stores finds rice. */
async function found(visit: Visit): Promise<Locator> {
  await visit.page.goto(`/tabs/market?searchType=menuSearch&searchString=${encodeURIComponent(rice)}`);
  return visit.page
    .locator('search-product-list article')
    .filter({ has: visit.page.getByRole('heading', { name: nameOf(visit) }) });
}

function formerOrder({ servers, who, store, bought = 42, soldTo }: Visit) {
  const differs = { title: 'Compra do mês' };
  return servers.world.putOrder(who, { market: store, status: 6, items: [[bought, 1]], soldTo, differs });
}
