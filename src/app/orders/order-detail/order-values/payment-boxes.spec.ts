import { paymentBoxes } from './payment-boxes';

const pix = { provider: 'pix', installments: 1 };
const wallet = { provider: 'cashback', data: null };
const card = { provider: 'cielo', card_last_four: '0002', data: { card_brand: 'VISA' } };

it.each([
  { payments: [{ ...card, installments: 3 }], boxes: ['Visa •••• 0002: 3x 33,33 | R$ 100,00'] },
  { payments: [{ ...card, card_last_four: null }], boxes: ['Visa: '] },
  { payments: [{ provider: 'boleto_borcelo' }], boxes: ['Boleto: R$ 100,00'] },
  { payments: [pix, wallet], wallet: 76.6, boxes: ['Pix: R$ 23,40', 'Cashback: R$ 76,60'] },
  {
    payments: [{ ...card, installments: 2 }, wallet],
    wallet: 20,
    boxes: ['Visa •••• 0002: 2x 40,00 | R$ 80,00', 'Cashback: R$ 20,00'],
  },
  { payments: [wallet], wallet: 100, boxes: ['Cashback: R$ 100,00'] },
  { payments: [pix, { ...card, installments: 1 }], boxes: ['Pix: ', 'Visa •••• 0002: '] },
])('an order of 100 reais shows $boxes', ({ payments, wallet = 0, boxes }) => {
  const shown = paymentBoxes({ payments, history: [], payed_amount: 100, cashback_used: wallet });
  expect(shown.map(({ name, amount }) => `${name}: ${amount.replace('\u00a0', ' ')}`)).toEqual(boxes);
});
