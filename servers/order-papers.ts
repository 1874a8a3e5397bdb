/*
 * Hands out addresses of quotes and invoices and draws the paper as a PDF when it is fetched. The
 * address carries the kind of paper and the order's id, and the endpoint under `/files/` takes
 * that name apart, finds the order in the world and builds the lines from it. So a paper shows the
 * order as it stands at that moment, not when its address was given.
 */
import { area, foreign, signedIn } from './area.ts';
import { ownOrder } from './orders.ts';
import { pdfOf } from './pdf.ts';
import { found } from './world/found.ts';
import type { OrderRecord } from './world/order-record.ts';
import { reais } from './world/text.ts';

/** Orders on paper: quotes and invoices. */
export const orderPapers = area('/');

orderPapers.post('/commerce/api/filegenerate/order/:order/', signedIn, ownOrder, async (c) => {
  const { file_type } = await c.req.json<{ file_type?: string }>();
  if (file_type !== 'pdf') return c.json({ error: 'Tipo de arquivo inválido' });
  return c.json(`/files/orcamento-${c.var.order.record.id}.pdf`);
});

orderPapers.get('/commerce/invoices/', signedIn, (c) => {
  const invoiced = c.env.world.ordersBy(c.var.person).filter(({ hasInvoice }) => hasInvoice);
  const invoices = invoiced.map(({ record: { id, order_number, market, payed_amount, ordered_at } }) => ({
    order_number,
    company_name: market.company_name,
    total_price: payed_amount,
    ordered_at,
    file: `/files/nota-${id}.pdf`,
    url: `/site/notas/${order_number}`,
  }));
  // The real servers send them in no useful order.
  return c.json(invoices.sort((a, b) => a.total_price - b.total_price));
});

const headings: Partial<Record<string, string>> = { orcamento: 'Orçamento', nota: 'Nota fiscal' };

orderPapers.get('/files/:name', foreign, (c) => {
  // `nota-5030.pdf` gives the kind `nota` and the id `5030`. A name of another form reaches
  // `found` as null, and a kind without a heading, as in `recibo-5030.pdf`, as undefined.
  const [, kind, id] = found(/^(\w+)-(\d+)\.pdf$/.exec(c.req.param('name')));
  const lines = paperOf(found(headings[kind]), c.env.world.order(Number(id)));
  return c.body(pdfOf(lines), 200, { 'Content-Type': 'application/pdf' });
});

/**
 * An order without a coupon counts 0 for it under the discounts.
 */
function paperOf(heading: string, order: OrderRecord): string[] {
  return [
    `${heading} - ${order.market.company_name}`,
    `Pedido: ${order.order_number}`,
    '',
    ...order.items.map((item) => `${item.quantity} x ${item.name}: ${reais(item.total_price)}`),
    '',
    `Descontos: ${reais(order.total_discounts + (order.cupom_discount ?? 0))}`,
    `Taxas: ${reais(order.service_tax + order.delivery_tax)}`,
    `Total: ${reais(order.payed_amount)}`,
  ];
}
