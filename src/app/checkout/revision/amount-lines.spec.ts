import { takeOff } from '../../shell/widgets/money';
import { calcTotal } from '../totals';
import { type AmountLine, amountLines } from './amount-lines';

const coupon = { discount: 10.1, campaign_type: 'DISCOUNT_CUPOM' };
const plain = { total_price: 100, total_st: 0, total_icms: 0, discounts: [] };

it.each([
  {
    name: 'a coupon alone is no further discount',
    cart: { ...plain, discounts: [coupon] },
    lines: ['Total do(s) produto(s) R$ 100,00', 'Cupom -R$ 10,10', 'Taxa de serviço Grátis'],
  },
  {
    name: 'campaigns and the wallet stand apart from the coupon',
    cart: { ...plain, discounts: [coupon, { discount: 0.2, campaign_type: 'PROGRESSIVE_DISCOUNT' }] },
    wallet: 5,
    lines: [
      'Total do(s) produto(s) R$ 100,00',
      'Cupom -R$ 10,10',
      'Descontos -R$ 0,20',
      'Carteira digital: -R$ 5,00',
      'Taxa de serviço Grátis',
    ],
  },
  {
    name: 'an external sale shows both taxes apart from its products',
    cart: { ...plain, total_st: 12.5, total_icms: 7 },
    market: { is_external_sale: true },
    lines: [
      'Total do(s) produto(s) R$ 80,50',
      'Valor total de ST R$ 12,50',
      'Valor total ICMS R$ 7,00',
      'Taxa de serviço Grátis',
    ],
  },
])('$name', ({ cart, market = {}, wallet = 0, lines }) => {
  const shown = amountLines({ cart, market, wallet, totals: calcTotal(cart), delivers: false });
  expect(shown.map(({ label, text }) => `${label} ${text}`)).toEqual(lines);
});

it.each([{}, { is_external_sale: true }, { is_salesforce_flow: true }, { is_salesforce_galpori: true }])(
  'the lines of a store that is %o add up to its total',
  (market) => {
    const cart = { total_price: 100.1, total_st: 12.53, total_icms: 7.07, discounts: [coupon] };
    const totals = calcTotal(cart, { serviceTax: 2.35, deliveryTx: 7.9 });
    const reaisIn = (lines: AmountLine[]) =>
      lines.reduce((cents, { text }) => cents + (Number(text.replace(/[^\d-]/g, '')) || 0), 0) / 100;
    const review = amountLines({ cart, market, wallet: 20.01, totals, delivers: true });
    expect(reaisIn(review)).toBe(takeOff(totals.display_total, 20.01));
  },
);
