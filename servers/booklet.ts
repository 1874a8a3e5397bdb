/*
 * Renders a store's weekly offers as a complete HTML page. The handler gathers the products of the
 * store, keeps those marked as low in price and shows the first 18, each as a card from `offerOf`.
 * The route is `foreign`, so a request that carries a customer's token is refused before the page
 * is made.
 */
import { html } from 'hono/html';
import { area, foreign } from './area.ts';
import { productsFor } from './catalogue.ts';
import { day } from './world/dates.ts';
import type { Product } from './world/products.ts';
import { reais } from './world/text.ts';

/** A store's printed offers as a page, which the home tab opens in the browser. */
export const booklet = area('/site/encarte');

booklet.get('/:store', foreign, (c) => {
  const { world } = c.env;
  const store = world.store(c.req.param('store'));
  const products = productsFor(world, [store.id, ...store.product_markets]);
  const offers = products.filter((product) => product.is_low_price);
  // Splits year-month-day, so that the page can show it in the Brazilian order, day first.
  const [year, month, date] = day(6).split('-');
  return c.html(
    html`<!doctype html>
      <html lang="pt-BR">
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width" />
        <title>Encarte ${store.company_name}</title>
        <style>
          ${look}
        </style>
        <header>
          <img src="${store.image}" alt="" />
          <h1>Ofertas da semana</h1>
          <p>${store.company_name}, até ${date}/${month}/${year}</p>
        </header>
        <main>${offers.slice(0, 18).map(offerOf)}</main>
        <footer>Ofertas válidas enquanto durarem os estoques.</footer>
      </html>`,
  );
});

/**
 * Declared after the handler, which reads it only when a request comes. The `html` tag escapes
 * plain strings, so this CSS must do without quotes, `&` and `>`.
 */
const look = `
  body { margin: 0; font: 0.875rem/1.3 Roboto, system-ui, sans-serif; color: #15181f; background: #fdf2cf }
  header { padding: 24px 16px; text-align: center; color: #fff; background: #15181f }
  header img { width: 56px; border-radius: 12px }
  h1 { margin: 8px 0 4px; font-size: 2em }
  p { margin: 0 }
  main { display: grid; grid-template-columns: repeat(auto-fill, minmax(10em, 1fr)); gap: 12px; max-width: 720px;
    margin: auto; padding: 16px }
  article { padding: 12px; border-radius: 16px; text-align: center; background: #fff }
  article img { width: 96px; height: 96px }
  b { display: inline-block; padding: 0 6px; font-size: 1.6em; background: #f8b84e }
  footer { padding: 0 16px 24px; text-align: center }
`;

/**
 * Goods sold by the piece (UND) show no measure. Others do, such as 500 and G as "500 g", with a
 * no-break space.
 */
function offerOf({ name, measure, measure_type, image, price, sale_price }: Product) {
  return html`<article>
    <img src="${image}" alt="" />
    <p>${name} ${measure_type === 'UND' ? '' : `${measure}\u00a0${measure_type.toLowerCase()}`}</p>
    <s>${reais(price)}</s><br />
    <b>${reais(sale_price)}</b>
  </article>`;
}
