/*
 * Visits stores along several ways while the lists that lead there tell little or something
 * misleading, and checks that kind, facts and price come out as the store's own record has them.
 * The steps of a visit come from `visits.ts` and share one `visit` object, which carries the
 * person, the store, the expected price, the page and the servers. A dialect is set after
 * `beginAnew` where both are used, since that starts the visit afresh. Two tests also make the own
 * record fail, to see what is shown meanwhile and that it recovers.
 */
import type { Servers } from '../../servers/start-servers.ts';
import { dialects } from '../dialects.ts';
import { expect, test } from '../fixture.ts';
import { holdRequests } from '../hold.ts';
import { button } from '../screen.ts';
import { lagoaAzul } from '../sell.ts';
import { signIn } from '../sign-in.ts';
import {
  addProduct,
  answerQuestions,
  beginAnew,
  type Buyer,
  front,
  openCart,
  openProduct,
  ownWays,
  passWarning,
  title,
  type Visit,
  type Way,
  ways,
} from '../visits.ts';

// With the permission granted beforehand, the browser gives this position without asking.
test.use({ geolocation: { latitude: -2.5307, longitude: -44.3028 }, permissions: ['geolocation'] });
// Each test is a long road.
test.slow();

/** The ways on which something else than its own record tells of the store. */
const told: [name: string, ways: Way[]][] = [
  ['lists', ['list', 'favourite', 'favourites']],
  ['the map and a search', ['map', 'search', 'tile']],
];

const buyers: (Buyer & { productPage?: string })[] = [
  { who: 'otavio', store: 106, price: '29,38' },
  { who: 'marina', store: 108, price: '24,90' },
  { who: 'renata', store: 109, price: '32,92', soldTo: lagoaAzul },
  // A tile opens the ordinary page of any product.
  { who: 'marina', store: 110, price: '129,90', productPage: 'product-dover-eletro' },
];

for (const { productPage, ...buyer } of buyers) {
  // Four buyers times two groups of ways make eight tests, and the ways of a group are steps that
  // each begin anew.
  for (const [name, all] of told) {
    test(`${buyer.who} pays ${buyer.price} in ${buyer.store}, though ${name} tell little of it`, async ({
      page,
      servers,
    }) => {
      const visit = { ...buyer, page, servers };
      // A buyer with a `productPage` skips the tile, so for store 110 the second group is just the
      // map and the search.
      for (const way of all.filter((one) => !productPage || one !== 'tile')) {
        await test.step(way, async () => {
          await beginAnew(visit);
          dialects['short stores'](servers);
          await ways[way](visit);
          await answerQuestions(visit, way);
          // The tile has already led to a product, so there is none left to open.
          if (way !== 'tile') await openProduct(visit, way);
          if (productPage) await expect(page).toHaveURL(new RegExp(productPage));
          await addProduct(visit, way);
        });
      }
    });
  }
}

test('a store stays one of the ordinary kind, though it stands among the centres of a salesperson', async ({
  page,
  servers,
}) => {
  const visit = { who: 'renata', store: 109, price: '32,92', soldTo: lagoaAzul, page, servers };
  await beginAnew(visit);
  dialects['stores among the centres'](servers);
  // The second round comes to a store that was opened before, so what the first visit left behind
  // must not change its kind either.
  for (const time of ['once', 'again']) {
    await test.step(time, async () => {
      await ways.list(visit);
      await answerQuestions(visit, 'list');
      await expect(page).toHaveURL(/\/market-detail\/109/);
    });
  }
  await openProduct(visit);
  await addProduct(visit);
  await openCart(visit);
  await button(page.locator('orvo-cart-detail'), 'Ir para pagamento').click();
  await passWarning(page);
  await expect(page).toHaveURL(/\/market\/checkout\/109/);

  // The contrast to the store above: the greeting leads to a real centre, whose page has another
  // address.
  await ownWays.greeting(visit);
  await expect(page).toHaveURL(/\/market-detail-forca-de-vendas\/301/);
});

test("a store's facts are those of its own record, wherever they are asked for", async ({
  page,
  servers,
}) => {
  dialects['short stores'](servers);
  const told = [/Travessa do Sereno/, 'Fechado', 'Segunda a sábado'];
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market');
  await button(page, 'Borcelo Noturno').click();
  const facts = page.locator('orvo-market-detail-modal');
  for (const fact of told) await expect(facts).toContainText(fact);

  await page.goto('/tabs/market');
  await button(page, 'Informações da loja Borcelo Noturno').click();
  // The second fact, 'Fechado', is not asked of this window; the address and the days are.
  for (const fact of [told[0], told[2]])
    await expect(page.locator('vendaro-market-info-modal')).toContainText(fact);

  await page.goto('/tabs/market?searchType=menuSearch&searchString=caf%C3%A9');
  await button(page, 'Informações da loja Borcelo Noturno').click();
  for (const fact of told) await expect(facts).toContainText(fact);
});

test('a store shows its name at once, and its products when its own record is read', async ({
  page,
  servers,
}) => {
  const visit: Visit & Buyer = { who: 'marina', store: 106, price: '24,90', page, servers };
  await beginAnew(visit);
  dialects['short stores'](servers);
  const back = breakDetails(servers);
  // With the record held, the name below can come only from what the search has told.
  const late = await holdRequests(page, '**/market-detail/**');
  await ways.search(visit);
  await expect(title(visit)).toBeVisible();

  // The held read now goes on and fails, since `back` has not been called; the retry works only
  // because `back` comes before its click.
  late.release();
  const again = button(front(page), 'Tentar novamente');
  await expect(again).toBeVisible();
  back();
  await again.click();
  await openProduct(visit);
});

test('a store whose own record cannot be read opens by what is known, and its prices follow later', async ({
  page,
  servers,
}) => {
  const visit: Visit & Buyer = { who: 'marina', store: 106, price: '27,90', page, servers };
  await beginAnew(visit);
  // The search calls the store no wholesaler, and its record is broken, so the first price is the
  // 27,90 of `visit`. Once the record can be read again, the same product costs 24,90.
  servers.retell('GET', '/commerce/api/products/products/', (stores: object[]) =>
    stores.map((store) => ({ ...store, is_wholesale: false })),
  );
  const back = breakDetails(servers);
  await ways.search(visit);
  await openProduct(visit);
  back();
  await page.goBack();
  await openProduct({ ...visit, price: '24,90' });
});

/** No store's own record can be read until the answered function is called. */
function breakDetails(servers: Servers): () => void {
  // The flag is looked at on every request, so one `retell` serves for both the failure and the
  // recovery.
  let isBroken = true;
  servers.retell('GET', '*/market-detail/*', (store) =>
    isBroken ? new Response('', { status: 500 }) : store,
  );
  return () => {
    isBroken = false;
  };
}
