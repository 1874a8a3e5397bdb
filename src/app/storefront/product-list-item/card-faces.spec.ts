/*
 * Checks the words and prices of whole cards rather than single functions. Each case changes a
 * plain product and a plain viewer, and every resulting face is flattened to one line of text:
 * struck price, price, then the lines in their order. Seals, looks and taps are left out of the
 * comparison.
 */
import type { Market } from '../../markets/market.model';
import type { Product } from '../../products/product.model';
import { cardFaces } from './card-faces';

/**
 * 18% of the low price 8 is 1.44. Added to 8 it gives 9,44, and added to the old price 10 it gives
 * 11,44.
 */
const taxed = { icms: 18, sale_price_icms: true, is_low_price: true, low_price: 8 };
/**
 * The values by unit and by portion differ on purpose: a face of a bulk product that took the
 * wrong ones would say 9,00 or 1 instead of 4,50 and 2.
 */
const terms = {
  price: 9,
  portion_price: 4.5,
  min_quantity: 1,
  max_quantity: null,
  on_min_quantity: 2,
  on_max_quantity: 6,
};
const external = { is_external_sale: true } as Market;

// Viewers pay no ICMS, are no sellers and have no store unless the case says so.
it.each([
  {
    case: 'the struck price carries the tax of the offer',
    product: taxed,
    paysIcms: true,
    says: ['11,44 9,44'],
  },
  {
    case: 'an external sale names the tax apart',
    product: taxed,
    paysIcms: true,
    market: external,
    says: ['11,44 8,00 Valor ICMS: 18%'],
  },
  { case: 'who pays no tax is told so', product: taxed, says: ['10,00 8,00 Preço contribuinte'] },
  {
    case: 'a seller sees stock and limit',
    product: { amount_in_stock: 1200.5, order_purchase_limit: 6, internal_st: 12.5 },
    isSeller: true,
    says: ['10,00 Valor ST: 12.5% Estoque: 1.200,5 Max por pedido: 6'],
  },
  {
    case: 'what is not for sale has no price',
    product: { for_sale: false },
    isSeller: true,
    says: ['--,-- Estoque: ----'],
  },
  {
    case: 'two campaigns give two faces, by the portion',
    product: {
      is_bulk: true,
      is_segmented_campaign: true,
      segmented_campaign: terms,
      is_vendaro_campaign: true,
      vendaro_campaign: terms,
    },
    says: [
      '10,00 A partir de 2 porções por: R$ 4,50 / porção Até 6 porções por CPF',
      '10,00 4,50 A partir de: 2 porções até 6 porções por CPF',
    ],
  },
  {
    case: 'a campaign without terms draws no empty words',
    product: { campaignsData: { campaignType: 'PROGRESSIVE_DISCOUNT' }, use_wholesale_rule: true, mva: 6 },
    says: ['10,00'],
  },
])('$case', ({ product, paysIcms = false, isSeller = false, market = null, says }) => {
  // The case is spread last, so that its own values win over the plain ones. Fields that neither
  // sets stay undefined, as the cast hides.
  const record = { price: 10, old_price: 10, sale_price: 10, icms: null, ...product } as Product;
  // The pattern for white space also matches the no-break space in amounts and the line breaks in
  // phrases, so the expected texts can use plain spaces.
  const texts = cardFaces(record, { paysIcms, isSeller, market }).map(({ oldPrice, price, lines }) =>
    [oldPrice, price, ...lines.map(({ phrase }) => phrase.flat().join(''))]
      .join(' ')
      .replace(/\s+/g, ' ')
      .trim(),
  );
  expect(texts).toEqual(says);
});
