import { paymentBoxes } from './payment-boxes';

const card = { provider: 'cielo', card_last_four: '0002', data: { card_brand: 'VISA' } };

it.each([
  { payments: [{ ...card, installments: 3 }], boxes: ['Visa •••• 0002: 3x 33,33 | R$ 100,00'] },
  { payments: [{ ...card, card_last_four: null }], boxes: ['Visa: '] },
  { payments: [{ provider: 'boleto_borcelo' }], boxes: ['Boleto: R$ 100,00'] },
  {
    payments: [
      { provider: 'cashback', data: null },
      { provider: 'pix', installments: 1 },
    ],
    boxes: ['Pix: R$ 100,00', 'Cashback: R$ 20,00'],
  },
])('an order of 100 reais shows $boxes', ({ payments, boxes }) => {
  const shown = paymentBoxes({ payments, history: [], payed_amount: 100, cashback_used: 20 });
  expect(shown.map(({ name, amount }) => `${name}: ${amount}`)).toEqual(boxes);
});
