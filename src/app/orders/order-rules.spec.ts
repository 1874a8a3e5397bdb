/*
 * Pins down the rules that read an order's state: how quantities are worded, when a Pix expires,
 * whom a sale was made for, and how a payment ended. The cases are tables of plain values, and the
 * clock is passed in, so no test depends on the day it runs. The payment rules get their orders
 * from `orderAfter`, which builds a history out of status numbers.
 */
import { identityOf, isPaid, isPixExpired, paymentEnding, quantityText, wasNeverPaid } from './order-rules';

it.each([
  { is_bulk: true, grams: 999, text: '999 g' },
  { is_bulk: true, grams: 1000, text: '1 kg' },
  { is_bulk: true, grams: 1150, text: '1,2 kg' }, // as a binary fraction 1.15 lies below the half
  { is_bulk: true, grams: 1250, text: '1,3 kg' },
  { is_bulk: true, grams: 1_200_000, text: '1.200 kg' },
  { is_bulk: true, grams: null, text: '3' },
  { is_bulk: false, grams: 500, text: '3' },
])('three units of $grams g, by weight: $is_bulk, read "$text"', ({ is_bulk, grams, text }) => {
  // The quantity is 3 throughout, so a text of '3' shows that the weight was passed over: because
  // it is unknown, or because the item isn't sold by weight.
  expect(quantityText({ is_bulk, bulk_quantity: grams, quantity: 3 })).toBe(text);
});

it.each([
  { ordered: '2026-03-10T00:00:30', expired: false },
  { ordered: '2026-03-09T23:59:00', expired: true },
  { ordered: '2026-03-11T08:00:00', expired: true },
  { ordered: '2026-02-10T00:00:30', expired: true },
  { ordered: 'ontem', expired: true },
  { ordered: undefined, expired: false },
])('a minute after midnight of 10 March, a Pix of $ordered is expired: $expired', ({ ordered, expired }) => {
  // Months count from 0, so 2 is March. Only the same calendar day is valid: an order one minute
  // old but from before midnight has expired, and so has one dated tomorrow. An unreadable date
  // counts as expired, a missing one doesn't.
  expect(isPixExpired(ordered, new Date(2026, 2, 10, 0, 1))).toBe(expired);
});

// A person without a name gives way to the company, whether the record is empty, null or has a
// null name.
it.each([
  { pf: { first_name: 'Sônia', cpf: '10020031211' }, identity: { name: 'Sônia', document: '10020031211' } },
  { pf: {}, identity: { name: 'Boa Vista', document: '90100203000142' } },
  { pf: { first_name: null }, identity: { name: 'Boa Vista', document: '90100203000142' } },
  { pf: null, identity: { name: 'Boa Vista', document: '90100203000142' } },
])('a sale with the person $pf was made for $identity.name', ({ pf, identity }) => {
  expect(identityOf({ pf, pj: { name: 'Boa Vista', cnpj: '90100203000142' } })).toEqual(identity);
});

/**
 * A number that isn't listed gets a made-up name such as 'Etapa 40', so a rule can't recognise it
 * by its text.
 */
const names: Partial<Record<number, string>> = {
  6: 'Entregue',
  7: 'Cancelado',
  8: 'Pagamento Expirado',
  13: 'Pagamento confirmado',
  14: 'Pagamento finalizado',
  21: 'Estornado',
  22: 'Pagamento pendente',
};

/**
 * Each step is a status number, or a pair where the name matters. `orderAfter(22, 13)` gives a
 * history of two entries and the status 13, that of the last step. Without steps the history is
 * empty and the status undefined.
 */
function orderAfter(...passed: (number | [number, string])[]) {
  const history = passed.map((step) => {
    const [status, status_display] = typeof step === 'number' ? [step, names[step] ?? `Etapa ${step}`] : step;
    return { status, status_display };
  });
  return { history, status: history.at(-1)?.status, delivery_type: 'delivery' as const };
}

it.each([
  { order: orderAfter(), ending: undefined },
  { order: orderAfter(22), ending: undefined },
  { order: orderAfter(22, 40), ending: undefined }, // "Pix gerado", or whatever else the server may call it
  { order: orderAfter(22, 9), ending: undefined },
  { order: orderAfter(22, 13), ending: 'Pagamento confirmado' },
  { order: orderAfter(22, 13, 2), ending: 'Pagamento confirmado' },
  { order: orderAfter(22, 2, 3), ending: 'Pagamento confirmado' },
  { order: orderAfter(22, 13, 22), ending: undefined }, // the payment was taken back
  { order: orderAfter(22, 8), ending: 'Este pedido foi cancelado ou expirou' },
  { order: orderAfter(22, 40, [30, 'Cancelado']), ending: 'Este pedido foi cancelado ou expirou' },
  { order: orderAfter(22, 13, 21), ending: 'Estornado' },
  { order: orderAfter(22, [7, 'Pagamento finalizado']), ending: 'Pagamento finalizado' },
  { order: orderAfter(22, 14), ending: 'Pagamento finalizado' },
  { order: { ...orderAfter(22), status: 7 }, ending: 'Este pedido foi finalizado' },
])('the payment of $order.history ends with "$ending"', ({ order, ending }) => {
  // An order without an ending gives undefined here, which is what the open cases expect.
  expect(paymentEnding(order)?.text).toBe(ending);
});

// The two answers aren't opposites. After 22, 40, 7 both are false: no payment is on record, yet
// it isn't certain that there was none.
it.each([
  { order: orderAfter(22), isPaid: false, wasNeverPaid: false },
  { order: orderAfter(22, 8), isPaid: false, wasNeverPaid: true },
  { order: orderAfter(22, 40, 7), isPaid: false, wasNeverPaid: false },
  { order: orderAfter(22, 13, 7), isPaid: true, wasNeverPaid: false },
])('of $order.history it is known: paid $isPaid, never paid $wasNeverPaid', ({ order, ...known }) => {
  expect({ isPaid: isPaid(order), wasNeverPaid: wasNeverPaid(order) }).toEqual(known);
});
