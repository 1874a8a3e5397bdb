/*
 * Serves the loyalty offers of a store, the stores that have them, and the details of their
 * products. An offer list is built in two steps: `offersFor` finds the store and decides whether
 * the customer may see offers, then `chosen` filters and sorts them. The list route cuts the
 * result into pages, while the category route only gathers the departments that occur in it. Every
 * route asks for one of the keys from `campaign-keys.ts`.
 */
import { area } from './area.ts';
import { campaignOrCrmKey, crmKey, segmentedKey } from './campaign-keys.ts';
import { productsFor } from './catalogue.ts';
import { takesPart } from './world/customers-price.ts';
import { found } from './world/found.ts';
import { cents } from './world/items.ts';
import { type LoyaltyRecord, loyaltyRecord, onlineOffer, physicalOffer } from './world/loyalty.ts';
import { documentOf } from './world/people.ts';
import { departments, productId } from './world/products.ts';
import { plain } from './world/text.ts';
import type { World } from './world/world.ts';

/** Prices for customers who tell their document, in the app and at the till. */
export const loyalty = area('/');

interface OfferQuery {
  /** The store's `external_code`. */
  market_id: number | string;
  /**
   * The customer's document. Eleven zeros stand for a visitor who has told none.
   */
  client_id: string;
  physical_market?: boolean;
  /**
   * The price goes before the name: `sort_name` decides only between offers of equal price, or
   * when this is 0 or left out.
   */
  sort_price?: number;
  sort_name?: number;
  product?: string;
  price_range?: [number, number];
  category_id?: number | string;
}

loyalty.post('/commerce/api/campaigns/on/api/v1/campaign_item/list/crm/', crmKey, async (c) => {
  const query = await c.req.json<OfferQuery>();
  const offers = chosen(offersFor(c.env.world, query), query);
  // Pages count from 1 and hold 20 offers: page 2 is `slice(20, 40)`. A page past the end is an
  // empty list, while `total` still counts all the offers chosen.
  const page = Number(c.req.query('page') ?? 1);
  return c.json({
    total: offers.length,
    data: offers.slice(page * 20 - 20, page * 20),
    departament: offers.length > 0 ? { image: '/img/department/vendaro.svg' } : {},
  });
});

loyalty.post('/commerce/api/campaigns/v1/campaign_item/list/categories/', segmentedKey, async (c) => {
  // `physical_market` stands after the spread, so it overrides what the request says and the
  // departments are those of the offers at the till.
  const offers = offersFor(c.env.world, { ...(await c.req.json<OfferQuery>()), physical_market: true });
  // The set keeps each department once, in the order in which the offers first name it.
  const ids = new Set(offers.map(({ product }) => product.main));
  return c.json([...ids].map((id) => ({ id, name: departments[id] })));
});

for (const path of ['/commerce/api/products/market/by_states/', '/campaigns/api/vd/markets-by-states']) {
  loyalty.get(path, crmKey, (c) => c.json(storesByState(c.env.world)));
}

loyalty.get('/campaigns/api/vd/campaign-in-app-enabled', crmKey, (c) => c.json({ enabled: true }));

loyalty.get('/campaigns/api/product/:id', crmKey, (c) => {
  const { id, description } = c.env.world.product(Number(c.req.param('id')));
  // Products with an even id have no description, so the app also meets `null` here.
  return c.json({ description: id % 2 === 0 ? null : description });
});

loyalty.get('/campaigns/api/markets-with-campaign/', campaignOrCrmKey, (c) => c.json([]));

loyalty.get('/campaigns/api/markets-with-campaign/:cpf', campaignOrCrmKey, (c) => {
  const { world } = c.env;
  // Only Marina's document has campaigns; any other gets an empty list, not an error.
  if (c.req.param('cpf') !== documentOf(world.person('Marina').user)) return c.json([]);
  const market_list = [101, 102].map((id) => {
    const { city, company_name, external_code } = world.store(id);
    return { city, company_name, filial_id: external_code };
  });
  return c.json([{ name: states.MA, market_list }]);
});

loyalty.get('/campaigns/api/campaign-client/:store/:cpf', campaignOrCrmKey, (c) => {
  const store = Number(c.req.param('store'));
  return c.json(
    [1, 19, 39, 57, 91].map((item) => {
      const product = c.env.world.product(productId(store, item));
      const { brand, name, measure, measure_type, bulk, price, bulk_price } = product;
      // One product comes without a picture, so the app has to cope with an empty address.
      const image = item === 39 ? '' : product.image;
      // A fifth off the price that applies, which for bulk goods is `bulk_price`: 10 becomes 8.
      const campaign_price = cents((bulk ? bulk_price : price) * 0.8);
      return { image, brand, name, measure, measure_type, bulk, price, bulk_price, campaign_price };
    }),
  );
});

function offersFor(world: World, { market_id, client_id, physical_market }: OfferQuery): LoyaltyRecord[] {
  const store = found(world.stores.find(({ external_code }) => external_code === Number(market_id)));
  // A visitor gets offers only at the till. Online the same zeros must pass `takesPart` like any
  // other document.
  const visitorAtTheTill = physical_market === true && client_id === '00000000000';
  if (!takesPart(client_id) && !visitorAtTheTill) return [];
  const offerOf = physical_market ? physicalOffer : onlineOffer;
  // The store's own products come first, then those of its `product_markets`. A product without an
  // offer gives an empty list, which `flatMap` drops.
  return productsFor(world, [store.id, ...store.product_markets]).flatMap((product) => {
    const offer = offerOf(world.itemOf(product.id));
    return offer ? loyaltyRecord(product, offer) : [];
  });
}

/** The offers that the app asks for, in its order: 1 is rising, -1 falling. */
function chosen(offers: LoyaltyRecord[], query: OfferQuery): LoyaltyRecord[] {
  // Both ends belong to the range, and without one every price from 0 up fits.
  const [least, most] = query.price_range ?? [0, Infinity];
  // The filters make new lists, so sorting leaves `offers` as it was. With `sort_price` -1, prices
  // 12 and 10 compare as -1 * (12 - 10) = -2, so 12 comes first. With neither sort the comparison
  // is 0 and the order stays.
  return offers
    .filter(({ product }) => plain(product.name).includes(plain(query.product ?? '')))
    .filter(({ product }) => !query.category_id || product.main === Number(query.category_id))
    .filter(({ data }) => data.price >= least && data.price <= most)
    .sort(
      (a, b) =>
        (query.sort_price ?? 0) * (a.data.price - b.data.price) ||
        (query.sort_name ?? 0) * a.product.name.localeCompare(b.product.name, 'pt'),
    );
}

const states = { MA: 'Maranhão', PI: 'Piauí' };

function storesByState(world: World) {
  const storesWithOffers = [101, 102, 106, 107, 1001, 1002].map((id) => world.store(id));
  // Both states are listed, even one in which no store is found; its `cities` is then empty.
  return Object.entries(states).map(([uf, name]) => {
    const inState = storesWithOffers.filter(({ state }) => state === uf);
    const cities = [...Map.groupBy(inState, ({ city }) => city)].map(([city, stores]) => ({
      name: city,
      markets: stores.map(({ id, company_name, external_code, image, full_address, business_time }) => ({
        id,
        name: company_name,
        company_name,
        external_code,
        // Nobody has given this store a logo.
        logo: id === 102 ? '' : image,
        image,
        full_address,
        business_time,
      })),
    }));
    return { name, uf, cities };
  });
}
