import { documentOf } from '../servers/world/people.ts';
import { expect, test } from './fixture.ts';
import { dock } from './shop.ts';
import { signIn } from './sign-in.ts';
import { button, front, nameOf, rice, type Visit, type Way, ways } from './visits.ts';

const lagoaAzul = '90100204000197';

test.use({ geolocation: { latitude: -2.5307, longitude: -44.3028 }, permissions: ['geolocation'] });
// Each test is a long road.
test.slow();

interface Price {
  /** Of one rice, on the card and on its page. */
  shown: string;
  /** What the cart holds for it, where taxes stand beside the price. */
  charged?: string;
}

/** Ways that belong together, as far as somebody can take them. */
const roads: [name: string, ways: Way[]][] = [
  ['the lists of stores', ['list', 'favourite', 'category', 'favourites']],
  ['its address, a search and the map', ['address', 'search', 'tile', 'map']],
  ['a former order', ['order', 'repurchase', 'savedOrder']],
  ['a message', ['storeMessage', 'productMessage']],
];

const unlisted: Way[] = ['list', 'favourite', 'category', 'favourites', 'search', 'tile', 'map'];

const rows: (Pick<Visit, 'who' | 'store' | 'soldTo'> & Price & { never?: Way[] })[] = [
  { who: 'marina', store: 101, shown: '27,90' },
  { who: 'otavio', store: 106, shown: '29,38' },
  { who: 'marina', store: 108, shown: '24,90' },
  // A sale that was given a name knows no customer.
  { who: 'renata', store: 109, shown: '32,92', soldTo: lagoaAzul, never: ['savedOrder'] },
  { who: 'davi', store: 109, shown: '27,90' },
  { who: 'davi', store: 301, shown: '27,90', never: unlisted },
];

for (const { shown, charged = shown, never = [], ...who } of rows) {
  for (const [name, all] of roads) {
    const taken = all.filter((way) => !never.includes(way));
    if (taken.length === 0) continue;
    test(`${who.who} pays ${charged} in ${who.store}, by ${name}`, async ({ page, servers }) => {
      const visit = { ...who, page, servers };
      for (const way of taken) {
        await test.step(way, async () => {
          await beginAnew(visit);
          await ways[way](visit);
          await answerQuestions(visit, way);
          await buyRice(visit, { shown, charged }, way);
        });
      }
    });
  }
}

/** Rice costs 27,90; 24,90 where campaign prices hold. Who pays ICMS adds 18 % in the stores that tell it. */
async function beginAnew({ page, servers, who }: Visit): Promise<void> {
  await page.goto('about:blank');
  servers.reset();
  Object.assign(servers.world.item(1).rules, { stored: '1:24.90', icms: '18', icmsprice: '' });
  for (const store of servers.world.stores) store.minimum_purchase_amount = 0;
  servers.answerNext({ path: '/commerce/v2/campaigns/*/popup', status: 200, body: [], times: 100 });
  await signIn(page, servers, who);
}

/** Where to deliver, and for whom a salesperson buys: asked by some ways, else offered on the front. */
async function answerQuestions({ page, store, soldTo }: Visit, way: Way): Promise<void> {
  if (store === 108 && way === 'list') {
    await page.locator('vendaro-market-address-modal').getByText('Avenida dos Guarás').click();
  }
  if (!soldTo || way === 'repurchase') return;
  if (way === 'tile' || way === 'productMessage') await button(dock(page), 'Adicionar').click();
  else if (way !== 'list' && way !== 'favourite')
    await button(front(page).locator('app-customer-box'), /cliente/).click();
  await page.locator('app-modal-user-dark').getByRole('button', { name: 'Lagoa Azul' }).click();
}

async function buyRice(visit: Visit, { shown, charged }: Required<Price>, way: Way): Promise<void> {
  const { page, servers, who, store, soldTo } = visit;
  const document = soldTo ?? documentOf(servers.world.person(who).user);
  const title = front(page).getByRole('heading', { name: nameOf(visit), level: 1 });
  if (way !== 'tile' && way !== 'productMessage') {
    await expect(title).toBeVisible();
    const card = front(page).locator('product-list-item', { hasText: rice });
    await expect.soft(card.locator('.v-price'), `on the card, by ${way}`).toHaveText(`R$ ${shown}`);
    await card.locator('.name').click();
  }
  const total = dock(page).locator('.v-total');
  await expect.soft(total, `on the product's page, by ${way}`).toContainText(`R$ ${shown}`);
  await button(dock(page), 'Adicionar').click();
  await expect(title).toBeVisible();

  expect(servers.world.carts, 'one cart, and the right one').toMatchObject([{ document, store }]);
  const line = servers.world.cart(who, store, document).items.find(({ sku }) => sku === '10001');
  expect.soft(reais(line?.total_price), `in the cart, by ${way}`).toBe(charged);
  await front(page).locator('.v-cartbar').click();
  const all = reais(servers.world.cart(who, store, document).total_price);
  await expect(page.locator('orvo-cart-detail .v-total')).toContainText(`R$ ${all}`);
}

function reais(amount?: number): string | undefined {
  return amount?.toFixed(2).replace('.', ',');
}
