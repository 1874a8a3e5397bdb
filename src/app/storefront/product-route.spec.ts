import type { Product } from '../products/product.model';
import { productRoute } from './product-route';

const takePay = { isSynthetic: false, campaignType: 'BXCORE_TAKE_PAY' };
const progressive = { isSynthetic: false, campaignType: 'PROGRESSIVE_DISCOUNT' };
const standard = 'product-expand-detail';

it.each([
  {
    campaignsData: takePay,
    own: true,
    main: true,
    card: 'product-take-pay-detail',
    tile: 'product-take-pay-detail',
  },
  { campaignsData: progressive, card: 'progressive-discount', tile: 'product-take-pay-detail' },
  { campaignsData: {}, own: true, card: 'segmented-product', tile: standard },
  { campaignsData: null, own: true, main: true, card: 'product-dover-eletro', tile: standard },
  { campaignsData: { isSynthetic: true }, own: true, card: standard, tile: standard },
  { campaignsData: {}, card: standard, tile: standard },
])(
  '$campaignsData opens $card from a card and $tile from a tile',
  ({ campaignsData, own, main, card, tile }) => {
    const product = { campaignsData, is_segmented_campaign: own } as Product;
    const pages = [{ carts: [] }, 'tile' as const].map(
      (from) => productRoute(product, { id: 101, is_market_place_main: !!main }, from).commands,
    );
    expect(pages).toEqual([card, tile].map((page) => ['/tabs/market/product', page, { marketId: 101 }]));
  },
);

it('tells the standard page where it was opened, and nothing of what the carts hold', () => {
  const carts = [{ id: 7, items: [{ id: 1 }] }, { id: 8 }];
  const from = { carts, selectionId: null, positionItemList: 0, brandModal: { id: 3 } };
  expect(productRoute({ campaignsData: null }, { id: 101 }, from).queryParams).toStrictEqual({
    categoryList: false,
    positionItemList: 0,
    brandModal: '{"id":3}',
    cart: '[{"id":7},{"id":8}]',
    cart_id: 7,
  });
});
