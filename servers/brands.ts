/*
 * Lists brands and suppliers without a store of their own: both are derived from the world's items
 * at each request. A maker thus exists only while some item names it. The lists are made unique by
 * id, sorted by name and cut into pages, while a single maker also brings its counterparts, found
 * through the items they share.
 */
import { area } from './area.ts';
import { found } from './world/found.ts';
import type { Item } from './world/items.ts';
import { Refusal } from './world/refusal.ts';

/** Brands and suppliers, by which a salesperson finds products. */
export const brands = area('/commerce/api/products');

brands.get('/brands/', (c) => c.json({ results: pageOf(brandsOf(c.env.world.items), c.req.query('page')) }));
brands.get('/suppliers/', (c) =>
  c.json({ results: pageOf(suppliersOf(c.env.world.items), c.req.query('page')) }),
);

brands.get('/brands/:id/', (c) => {
  const { items } = c.env.world;
  const brand = found(brandsOf(items).find(({ id }) => id === Number(c.req.param('id'))));
  return c.json({ ...brand, suppliers: suppliersOf(items.filter(({ brand_id }) => brand_id === brand.id)) });
});

brands.get('/suppliers/:id/', (c) => {
  const { items } = c.env.world;
  const supplier = found(suppliersOf(items).find(({ id }) => id === Number(c.req.param('id'))));
  return c.json({
    ...supplier,
    brands: brandsOf(items.filter(({ supplier_id }) => supplier_id === supplier.id)),
  });
});

/**
 * The order matters: supplier 1 is the first name, supplier 5 the last. An item with a higher
 * `supplier_id` needs a new name here.
 */
const supplierNames = [
  'Grupo Babaçu',
  'Bebidas do Norte',
  'Frescos da Ilha',
  'Casa e Cuidado',
  'Eletro Brasil',
];

interface Maker {
  id: number;
  name: string;
  image: string;
}

function brandsOf(items: Item[]): Maker[] {
  return eachOnce(
    items.map(({ brand_id: id, brand: name }) => ({
      id,
      name,
      image: `/img/brand/${encodeURIComponent(name)}.svg`,
    })),
  );
}

function suppliersOf(items: Item[]): Maker[] {
  return eachOnce(
    items.map(({ supplier_id: id }) => {
      const name = supplierNames[id - 1];
      return { id, name, image: `/img/brand/${encodeURIComponent(name)}.svg` };
    }),
  );
}

function eachOnce(makers: Maker[]): Maker[] {
  // Of several makers with the same id the map keeps the last one.
  const once = new Map(makers.map((maker) => [maker.id, maker]));
  return [...once.values()].sort((a, b) => a.name.localeCompare(b.name, 'pt'));
}

/** Ten a page, counted from 1; a page past the last is refused. */
function pageOf<T>(list: T[], page = '1'): T[] {
  // Page 2 takes entries 10 to 19. An empty list is refused even on page 1.
  const entries = list.slice(Number(page) * 10 - 10, Number(page) * 10);
  if (entries.length === 0) throw new Refusal(404, 'Página inválida.');
  return entries;
}
