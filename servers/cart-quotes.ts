/*
 * Turns a cart into lines of text, keeps them in `world.quotes` and serves them as a PDF under the
 * address that the first request answered with. The figures are fixed when the quote is made, so a
 * later change of the cart doesn't reach it.
 */
import { area, signedIn } from './area.ts';
import { ownCart } from './carts.ts';
import { pdfOf } from './pdf.ts';
import { cartRecord } from './world/cart-record.ts';
import { found } from './world/found.ts';
import { sum } from './world/items.ts';
import { reais } from './world/text.ts';

/** A cart as a document that a seller gives to his customer. */
export const cartQuotes = area('/');

cartQuotes.post('/commerce/api/filegenerate/cart/:cart/', signedIn, ownCart, async (c) => {
  const { world } = c.env;
  const { user_name, user_document, seller_name } = await c.req.json<Record<string, string | undefined>>();
  const { market_name, items, total_price, total_additionals, discounts } = cartRecord(world, c.var.cart);
  const discount = sum(discounts, (entry) => entry.discount);
  // `push` returns the new length, so the first quote is number 1, and the download below takes
  // one off again to find it at index 0.
  const number = world.quotes.push([
    `Orçamento - ${market_name}`,
    `Cliente: ${user_name ?? ''} ${user_document ?? ''}`,
    `Vendedor: ${seller_name ?? ''}`,
    '',
    ...items.map((item) => `${item.quantity} x ${item.product.name}: ${reais(item.total_price)}`),
    '',
    `Adicionais: ${reais(total_additionals)}`,
    `Descontos: ${reais(discount)}`,
    `Total: ${reais(total_price + total_additionals - discount)}`,
  ]);
  return c.json(`/site/orcamentos/${number}/orcamento.pdf`);
});

cartQuotes.get('/site/orcamentos/:number/orcamento.pdf', (c) => {
  const lines = found(c.env.world.quotes[Number(c.req.param('number')) - 1]);
  return c.body(pdfOf(lines), 200, { 'Content-Type': 'application/pdf' });
});
