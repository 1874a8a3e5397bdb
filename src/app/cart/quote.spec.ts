import { shopping } from '../../testing/test-shop';
import { basePrice } from '../products/current-price';
import type { Product } from '../products/product.model';
import { takeOff } from '../shell/widgets/money';
import {
  campaignEntry,
  campaignRefresh,
  cardEntry,
  cardUpdate,
  lineUpdate,
  pageUpdate,
  segmentedEntry,
  segmentedUpdate,
  standardEntry,
} from './cart-entries';
import { discountOf } from './cart-totals';
import { quote } from './quote';

const taxed = { price: 10, icms: 18, sale_price_icms: true };
const threeForTwo = {
  price: 10,
  campaignsData: {
    campaignType: 'BXCORE_TAKE_PRODUCT_RECEIVE_PRODUCT',
    originItems: [{ trigger: 3 }],
    targetItems: [{ quantityToReceive: 1 }],
  },
};

// What no product of the demo combines.
it.each([
  { kind: "a seller's price carries the tax", product: taxed, terms: { customPrice: 20 }, toPay: 70.8 },
  {
    kind: "a customer's own price takes no tax off",
    product: {
      ...taxed,
      price: 8,
      normal_price: 11.8,
      campaignsData: {},
      is_segmented_campaign: true,
      segmented_campaign: { campaing_name: 'SEGMENTED_CAMPAIGN', price: 8, min_quantity: 3 },
    },
    toPay: 29.4,
  },
  {
    kind: 'free units count for each unit of a package',
    product: threeForTwo,
    terms: { packageSize: 2, onlyPackages: true },
    toPay: 40,
  },
  {
    kind: 'free units that are used up',
    product: threeForTwo,
    terms: { limits: { QuantityLimit: 0 } },
    toPay: 30,
  },
])('$kind', ({ product, terms, toPay }) => {
  expect(quote(product as Product, 3, { paysIcms: true, market: null }, terms).toPay).toBe(toPay);
});

/** What the stand-in grants each customer. */
const limits = { MoneyLimit: 50, QuantityLimit: 5, max_quantity: 24 };

describe('a cart charges what the pages promise', () => {
  it.each([
    {
      kind: 'a percentage from 3 units on',
      item: 11,
      page: campaignEntry,
      quantities: [2, 3, 4, 116, 117, 118],
    },
    { kind: 'a percentage from 50 reais on', item: 22, page: campaignEntry, quantities: [10, 11, 12] },
    { kind: 'a gift', item: 44, page: campaignEntry, quantities: [3, 4, 8] },
    { kind: 'free units', item: 9, page: campaignEntry, quantities: [2, 3, 4, 14, 15, 18] },
    { kind: 'tiers', item: 12, page: campaignEntry, quantities: [2, 3, 5, 6, 11, 12, 13] },
    { kind: 'a closed combo', item: 117, page: campaignEntry, quantities: [1, 3] },
    { kind: "a customer's price", item: 16, page: segmentedEntry, quantities: [2, 3, 4, 9, 10, 11] },
    { kind: 'the same by weight', item: 66, page: segmentedEntry, quantities: [2, 3, 10, 11] },
    { kind: 'the same without a maximum', item: 25, page: segmentedEntry, quantities: [5, 6, 7] },
    { kind: 'each third for one real', item: 17, page: segmentedEntry, quantities: [2, 3, 5, 6, 9] },
    { kind: 'each second at half price', item: 18, page: segmentedEntry, quantities: [1, 2, 3, 4, 10, 12] },
    { kind: 'an offer that is switched off', item: 10, page: standardEntry, quantities: [2] },
    { kind: 'ICMS', name: 'otavio', store: 106, item: 33, page: standardEntry, quantities: [1, 10] },
    {
      kind: 'a stored price without a minimum',
      store: 106,
      item: 97,
      page: standardEntry,
      quantities: [1, 2],
    },
  ])('$kind', async ({ name = 'marina', store = 101, item, page, quantities }) => {
    const { listed, visits, cartService, world } = await shopping(name, store);
    const product = await listed(item);
    const buyer = visits.buyer();
    const promised = (quantity: number) => {
      const { toPay, figures } = quote(product, quantity, buyer, { limits });
      // A percentage is named beside the price that a page shows; free units are deducted from it.
      const percentage = figures.showTakeMorePayLessDiscount ? 0 : figures.takeMorePayLessDiscount;
      return takeOff(toPay, percentage);
    };
    const held = async () => {
      const [cart] = await cartService.cartLoad();
      expect(cart.total_price).toBe(world.cart(name, store).total_price);
      return {
        cart,
        line: cart.items[0],
        total: takeOff(cart.total_price, cart.total_st, discountOf(cart)),
      };
    };

    for (const quantity of quantities) {
      for (const entry of [page, cardEntry]) {
        await cartService.add(buyer, { products: [entry(product, { quantity, limits })] });
        const { cart, total } = await held();
        expect({ quantity, total }).toEqual({ quantity, total: promised(quantity) });
        await cartService.clear(cart.id);
      }
    }

    await cartService.add(buyer, { products: [cardEntry(product, { quantity: 1 })] });
    const updates = [cardUpdate, pageUpdate, segmentedUpdate].map((update) => update.bind(null, product));
    for (const [turn, update] of [...updates, lineUpdate, campaignRefresh].entries()) {
      const quantity = quantities[turn % quantities.length];
      const { cart, line } = await held();
      await cartService.update(cart.id, update(line, quantity));
      expect((await held()).total).toBe(promised(quantity));
    }
  });

  it.each([standardEntry, cardEntry])('a loyalty price', async (entry) => {
    const { listed, visits, cartService } = await shopping();
    const vendaro_campaign = { price: 7.9 } as Product['vendaro_campaign'];
    const offer = {
      is_vendaro_campaign: true,
      vendaro_campaign,
      validation: 'online-10003',
      low_price: 7.9,
      is_low_price: true,
    };
    const product = { ...(await listed(3)), ...offer };
    await cartService.add(visits.buyer(), { products: [entry(product, { quantity: 2 })] });
    const [cart] = await cartService.cartLoad();
    expect(takeOff(cart.total_price, discountOf(cart))).toBe(2 * basePrice(product));
  });
});
