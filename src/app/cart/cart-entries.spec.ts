import { shopping } from '../../testing/test-shop';
import { basePrice, currentPrice, offerPrice } from '../products/current-price';
import type { Product } from '../products/product.model';
import { applyTakePayRules } from '../products/take-pay-rules';
import { roundMoney } from '../shell/widgets/money';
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
import type { CartItem } from './cart.model';

/** What the stand-in grants each customer. */
const limits = { MoneyLimit: 50, QuantityLimit: 5, max_quantity: 24 };

describe("the stand-in's cart holds what the rules promise", () => {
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
      const total = quantity * (product.normal_price ?? currentPrice(product, buyer));
      const figures = applyTakePayRules({
        product,
        quantity,
        unitPrice: offerPrice(product),
        total,
        limits,
        buyer,
      });
      const rules = product.campaignsData?.isSynthetic ? [] : [figures.takeMorePayLessDiscount];
      const discounts = [...rules, figures.takeSegmentedDiscount, figures.applyDiscountValue];
      return roundMoney(discounts.reduce((left, discount) => left - discount, total));
    };
    const held = async () => {
      const [cart] = await cartService.cartLoad();
      expect(cart.total_price).toBe(world.cart(name, store).total_price);
      return {
        cart,
        line: cart.items[0],
        total: roundMoney(cart.total_price - cart.total_st - discountOf(cart)),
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
    expect(roundMoney(cart.total_price - discountOf(cart))).toBe(2 * basePrice(product));
  });
});

describe('what a line tells of its campaign', () => {
  const data = { product_id: '7', campaing_type: 14, price: 9 };
  const extras = { benefit_type: { code: 1, value: 1 } };
  const whole = {
    ...data,
    extras,
    calculated_price: 8,
    discount_price: 1,
    campaing_name: 'TAKE_MORE_PAY_LESS',
  };
  const flags = {
    is_segmented_campaign: true,
    is_take_more_pay_less: true,
    segmented_campaign: whole,
    validation: 'v',
  };
  const takeMore = { id: 7, campaignsData: {}, external_multiple: 12, ...flags } as unknown as Product;
  const line = { id: 70, ...flags } as unknown as CartItem;
  const choice = { quantity: 3, additionals: [2], reference: 5 };
  const withCampaign = (campaignsData: object | null) =>
    ({ id: 7, external_multiple: 12, campaignsData }) as Product;

  it('is trimmed or whole, as each screen sends it', () => {
    const added = {
      id: 7,
      quantity: 3,
      additionals: [2],
      validation: 'v',
      campaign: data,
      is_campaign: true,
      extras,
    };
    expect(cardEntry(takeMore, choice)).toEqual(added);
    expect(segmentedEntry(takeMore, choice)).toEqual(added);
    expect(segmentedEntry({ ...takeMore, campaignsData: null }, choice)).toEqual({
      id: 7,
      ...choice,
      is_campaign: false,
    });

    const update = { id: 70, quantity: 3, validation: 'v' };
    expect(cardUpdate(takeMore, line, 3)).toEqual({ ...update, campaign: data, extras });
    expect(pageUpdate(takeMore, line, 3)).toEqual({ ...update, campaign: whole });
    expect(segmentedUpdate(takeMore, line, 3)).toEqual({ ...update, campaign: whole, extras });
    expect(lineUpdate(line, 3)).toMatchObject({
      ...update,
      campaign: data,
      extras,
      bonus_limit_per_campaign: 9999,
    });
  });

  it.each([
    { limits: { MoneyLimit: 5 }, is_campaign: true, bonus: 5 },
    { limits: { MoneyLimit: 0 }, is_campaign: false, bonus: 0 },
    { limits: { MoneyLimit: -1 }, is_campaign: true, bonus: 0 },
    { limits: undefined, is_campaign: true, bonus: 0 },
  ])('is the limit of $limits', ({ limits, is_campaign, bonus }) => {
    const product = withCampaign({ campaignType: 'BXCORE_BUY_AMOUNT_EARN_DISCOUNT', isSynthetic: false });
    expect(campaignEntry(product, { ...choice, limits })).toEqual({
      id: 7,
      quantity: 3,
      additionals: [2],
      is_campaign,
      bonus_limit_per_campaign: bonus,
    });
  });
});
