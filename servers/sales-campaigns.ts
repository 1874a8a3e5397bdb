/*
 * Tells a customer of a distribution centre which campaigns he gets there and at what prices. Each
 * route first passes through `offered`, which compares the customer's document, price table and
 * markets in the query with the centre in the path. The lists then become records through
 * `listRecord` or `comboRecord`, and the single campaigns add their products. Products are looked
 * up for the centre, whereas the special prices come from the item, which is the same for all
 * centres.
 */
import type { Context } from 'hono';
import { area, signedIn } from './area.ts';
import type { Env } from './demo.ts';
import { day } from './world/dates.ts';
import { found } from './world/found.ts';
import { cents, currentPrice, sum } from './world/items.ts';
import { categories, productId } from './world/products.ts';
import { type Combo, combos, type DiscountList, discountLists, listPrice } from './world/sales-campaigns.ts';
import type { World } from './world/world.ts';

/** The discount lists and combos that a distribution centre offers to a customer. */
export const salesCampaigns = area('/commerce/api/products/market/:store/campaigns');

// The addresses and the code name things differently: "/combos/" serves the discount lists, and
// "/progressive/" serves what the code calls combos.
salesCampaigns.get('/combos/', signedIn, (c) =>
  c.json({ results: offered(c, discountLists).map((list) => listRecord(c.env.world, storeOf(c), list)) }),
);

salesCampaigns.get('/combos/:id/', signedIn, (c) => {
  const list = chosen(c, discountLists);
  const { min_items_quantity, min_value } = list;
  return c.json({ min_items_quantity, min_value, products: listItems(c.env.world, storeOf(c), list) });
});

salesCampaigns.get('/progressive/', signedIn, (c) =>
  c.json({ results: offered(c, combos).map(comboRecord) }),
);

salesCampaigns.get('/progressive/:id/', signedIn, (c) => {
  const combo = chosen(c, combos);
  return c.json({
    ...comboRecord(combo),
    steps_discount: combo.steps.map(({ percent }) => percent),
    combo_items: combo.steps.map(({ name, percent, different, items }) => {
      // A step holds item numbers. `productId` joins each with the centre, so the same combo shows
      // every centre its own products.
      const products = items.map((item) => c.env.world.product(productId(storeOf(c), item)));
      // Names each category once, however many products share it, and joins several with commas.
      const family = [...new Set(products.map(({ category_id }) => categories[category_id]))].join(', ');
      const wanted = different === 1 ? '1 produto' : `${different} produtos diferentes`;
      return {
        name,
        short_description: `Leve ${wanted} e ganhe ${percent}%`,
        product_families: [{ name: family, min_quantity: different, products }],
      };
    }),
  });
});

/**
 * Just the parts of the context that the helpers read, so that routes with different paths can all
 * pass theirs.
 */
type Asked = Pick<Context<Env>, 'env' | 'req'>;

function storeOf({ req }: Asked): number {
  return Number(req.param('store'));
}

/** The campaigns that a centre offers to a customer. It must serve him, and the price table must be his. */
function offered<Campaign>(c: Asked, campaigns: Campaign[]): Campaign[] {
  // All three conditions must hold: the centre serves the customer, his state is the price table
  // asked for, and the centre is among the `market_ids[]`. An unknown document gives an empty list
  // too, not a refusal.
  const customer = c.env.world.customers.find(({ document }) => document === c.req.query('document'));
  const served =
    !!customer?.distributions_center.includes(storeOf(c)) &&
    customer.state === c.req.query('price_table') &&
    c.req.queries('market_ids[]')?.includes(String(storeOf(c)));
  return served ? campaigns : [];
}

/**
 * Searches only what is offered, so knowing a campaign's id is not enough to open it.
 */
function chosen<Campaign extends { id: number }>(c: Asked, campaigns: Campaign[]): Campaign {
  return found(offered(c, campaigns).find(({ id }) => id === Number(c.req.param('id'))));
}

function listItems(world: World, store: number, { items }: DiscountList) {
  // `price` is the product's at this centre, and `value` the price in the list. The first item is
  // the required one, so the order of `items` matters.
  return items.map((number, index) => {
    const product = world.product(productId(store, number));
    const { objectID, brand, name, image, barcode, sku, price, low_price, is_low_price, icms } = product;
    return {
      ...{ objectID, brand, name, image, barcode, sku, price, low_price, is_low_price, icms },
      value: listPrice(world.item(number)),
      quantity_per_box: product.quantity_per_box,
      is_bulk: product.is_bulk,
      min_quantity: 1,
      is_required: index === 0,
    };
  });
}

function listRecord(world: World, store: number, list: DiscountList) {
  const { id, name, min_items_quantity, min_value } = list;
  // Replaces `price` by the item's current price, so that both sums below compare prices of the
  // same items. `products` keeps the order of `list.items`, which lets `index` find the item
  // again.
  const products = listItems(world, store, list).map((product, index) => ({
    ...product,
    price: currentPrice(world.item(list.items[index])),
  }));
  const conventional_price = sum(products, ({ price }) => price);
  const low_price = sum(products, ({ value }) => value);
  // Null when no product has the tax. Otherwise each product is raised by its own percentage
  // before the sum, and one without tax counts with 0: 10 at 18% and 5 without give 16.8, written
  // "16,80". The result is text, unlike the sums without tax.
  const withIcms = (amount: 'price' | 'value') => {
    if (!products.some(({ icms }) => icms)) return null;
    const total = sum(products, (product) => cents(product[amount] * (1 + (product.icms ?? 0) / 100)));
    return total.toLocaleString('pt-BR', { minimumFractionDigits: 2 });
  };
  // The discount compares the two sums: 200 against 150 gives 100 - 75 = 25 percent. The picture
  // is that of the first product, so a list needs at least one item.
  return {
    ...{ id, name, min_items_quantity, min_value },
    image: products[0].image,
    count_product_in_market: products.length,
    conventional_price,
    low_price,
    conventional_price_icms: withIcms('price'),
    low_price_icms: withIcms('value'),
    discount_percent: cents(100 - (100 * low_price) / conventional_price),
    end_date: day(30),
  };
}

function comboRecord({ id, name, campaign_type, steps }: Combo) {
  // The list promises the best step: steps of 5, 10 and 15 percent show 15. A combo needs at least
  // one step, since the maximum of nothing is -Infinity.
  const max_discount = Math.max(...steps.map(({ percent }) => percent));
  return { id, name, campaign_type, max_discount, banner_mobile: '/img/banner/atacado.svg' };
}
