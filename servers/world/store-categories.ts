export const petCategory = 'e3f7787e-68de-46c2-8d58-13e4199b07f7';
export const partnerCategory = 'a6936988-dac9-487a-80b3-8ff85ca8d3bf';

/** The kinds of store. */
export const categories = [
  category('supermercados', 'Supermercados'),
  category('atacado', 'Atacado'),
  category('empresas', 'Empresas'),
  // Its tile on the home tab opens store 110 at once, and no list of stores.
  { ...category('eletro', 'Eletrônicos'), market: { id: 110 } },
  category('cashback', 'Cashback'),
  category(petCategory, 'Pet shop', 'pet'),
  category(partnerCategory, 'Lojas parceiras', 'parceiros'),
];

/** Which kinds of store the home tab shows, by city code. */
export const categoriesOfCity: Record<string, string[]> = {
  '2111300': ['supermercados', 'atacado', 'empresas', 'eletro', 'cashback'],
  '2211001': ['supermercados', 'atacado', petCategory],
  '2105302': ['supermercados'],
};

/** The name of the sign that a store of each kind shows as its picture. */
export const storeSigns: Record<string, string> = {
  supermercados: 'super',
  atacado: 'atacado',
  empresas: 'super',
  eletro: 'eletro',
  cashback: 'super',
  [petCategory]: 'pet',
  [partnerCategory]: 'super',
};

function category(category_id: string, name: string, picture = category_id) {
  return { category_id, name, image: `/img/category/${picture}.svg`, market: null as { id: number } | null };
}
