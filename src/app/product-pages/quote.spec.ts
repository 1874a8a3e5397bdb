/*
 * Pins the amount that quote gives for a quantity of three, to a buyer who pays ICMS and has no
 * market. The rows vary the product's price and campaign and the terms, and each expects one final
 * amount.
 */
import type { Product } from '../products/product.model';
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
  // toBe compares exactly, so a leftover fraction from the arithmetic would fail. In the first row
  // 20 plus 18% is 23.60, and three of them make 70.80.
  expect(quote(product as Product, 3, { paysIcms: true, market: null }, terms).toPay).toBe(toPay);
});
