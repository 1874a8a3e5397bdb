import { day } from './dates.ts';
import { sum } from './items.ts';
import type { Product } from './products.ts';

/** Products that a store presents together, behind a banner. */
interface Selection {
  id: number;
  commercial_name: string;
  banner: string;
  external_link: string;
  /** Days from today until it ends, at 18:00. Near ends show a countdown. */
  ends: number;
  /** Items by number. */
  items: number[];
  packs: { name: string; category: { id: number; name: string }; items: number[] }[];
}

/** By store. */
export const selections: Record<number, Selection[]> = {
  101: [
    selection(1, 'Hortifrúti da semana', 'hortifruti', {
      ends: 2,
      items: [57, 58, 59, 60, 61, 62, 63, 66, 67],
    }),
    selection(2, 'Kits para a semana', 'cafe', {
      packs: [
        { name: 'Kit café da manhã', category: { id: 1, name: 'Café da manhã' }, items: [19, 22, 87] },
        { name: 'Kit lanche', category: { id: 1, name: 'Café da manhã' }, items: [23, 47] },
        { name: 'Kit feijoada', category: { id: 2, name: 'Almoço' }, items: [1, 5, 82] },
        // With models to choose from.
        { name: 'Kit banho', category: { id: 3, name: 'Banho' }, items: [105, 106, 108] },
      ],
    }),
    selection(3, 'Receitas', 'limpeza', { external_link: '/site/receitas' }),
  ],
  102: [selection(4, 'Já terminou', 'limpeza', { ends: -1, items: [91, 92, 96] })],
  // Half of the products give money back.
  105: [selection(5, 'Dinheiro de volta', 'cafe', { items: [28, 29, 93, 116, 1, 2, 4, 5] })],
  // The app must name the city of delivery to read this one.
  108: [selection(6, 'Para o seu estoque', 'bebidas', { items: [41, 44, 51] })],
};

function selection(
  id: number,
  commercial_name: string,
  banner: string,
  differs: Partial<Selection>,
): Selection {
  return { id, commercial_name, banner, external_link: '', ends: 30, items: [], packs: [], ...differs };
}

/** A selection as the list of a store's selections shows it. */
export function selectionRecord({ id, commercial_name, banner, external_link, ends }: Selection) {
  const image = `/img/banner/${banner}.svg`;
  return {
    id,
    commercial_name,
    description: `<p>${commercial_name}: escolha os seus.</p>`,
    banner_mobile: image,
    banner_cover_mobile: image,
    external_link,
    countdown: ends < 30 ? 1 : 0,
    countdown_background: null,
    end_date: day(ends),
    end_hour: '18:00:00',
  };
}

/** A selection as its own page gets it, with its products and packs. */
export function wholeSelection(selection: Selection, products: Product[]) {
  const productsOf = (items: number[]) =>
    items.flatMap((item) => products.filter(({ sku }) => sku === String(10_000 + item)));
  return {
    ...selectionRecord(selection),
    items: productsOf(selection.items),
    packs: selection.packs.map(({ name, category, items }, index) => ({
      id: selection.id * 10 + index,
      name,
      sku: `K${selection.id}${index}`,
      barcode: `29000000000${selection.id}${index}`,
      category,
      ...packContents(productsOf(items)),
    })),
  };
}

/** A pack goes into the cart product by product, so it costs what its products cost today, and no less. */
function packContents(products: Product[]) {
  const price = sum(products, (product) => product.price);
  const charged = sum(products, (product) => product.sale_price);
  return {
    price,
    low_price: charged < price ? charged : 0,
    resized_image: { image_200x200: products[0].image },
    items: products.map((product, order) => ({ order: order + 1, quantity: 1, product })),
  };
}
