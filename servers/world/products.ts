import { campaignOf, cashbackCampaign, servicesOf } from './campaigns.ts';
import { isCrowded } from './crowd.ts';
import { currentPrice, type Item, pictureOf } from './items.ts';
import type { Store } from './stores.ts';

export type Product = ReturnType<typeof productOf>;

/** Item 7 of store 101 is the product 101007. From item 1000 on the id has two more digits: 10101000. */
export function productId(store: number, item: number): number {
  return store * (item < 1000 ? 1000 : 100_000) + item;
}

/** The store and the item of a product's id. */
export function storeAndItem(product: number): { store: number; item: number } {
  const size = product < 10_000_000 ? 1000 : 100_000;
  return { store: Math.floor(product / size), item: product % size };
}

export function sells(store: Store, { item, stores, only_in }: Item): boolean {
  if (only_in) return store.id === only_in;
  return store.sells !== '' && stores.includes(store.sells) && item <= store.last_item;
}

/** An item as one store sells it, in the form in which the servers and the search index send it. */
export function productOf(item: Item, store: Store, stock: number, items: Item[]) {
  const { rules } = item;
  const rule = (name: string) => (name in rules ? Number(rules[name]) : undefined);
  const id = productId(store.id, item.item);
  const price = currentPrice(item);
  const isLow = price !== item.price;
  const [portion, kilogram] = (rules['bulk'] ?? '0:0').split(':').map(Number);
  const [seal, sealColor] = rules['seal']?.split(':') ?? [];
  const image = pictureOf(item, isCrowded(items));
  // Only wholesale stores and distribution centres tell the taxes of their products.
  const taxed = ['A', 'D'].includes(store.sells);
  // Store 108 sells these products of the centres by the package, and so not in multiples of units as well.
  const byPackage = store.is_distribution_center && 'ext' in rules;
  return {
    objectID: String(id),
    id,
    sku: item.sku,
    barcode: item.barcode,
    name: item.name,
    brand: item.brand,
    category: categories[item.category],
    category_id: item.category,
    main: item.department,
    market: store.id,
    market_id: store.id,
    market_name: store.company_name,
    description: `<p>${item.name} <b>${item.brand}</b>. Conservar em local seco e fresco.</p>`,
    image,
    small_image: image,
    gallery: [{ url: image, order: 1 }],
    resized_image: { image_h200: image },
    seal_value: seal,
    seal_color: sealColor,

    price: item.price,
    low_price: item.low_price,
    is_low_price: isLow,
    old_price: item.price,
    sale_price: price,
    max_price: rule('max') ?? null,

    measure: item.measure,
    measure_type: item.measure_type,
    bulk: portion > 0,
    is_bulk: portion > 0,
    bulk_portion: portion,
    bulk_price: kilogram,
    quantity_per_box: rule('box') ?? null,
    unity_type: 'box' in rules ? 'Caixa' : null,
    package_type_obj: 'box' in rules ? { value: 'caixa', plural: 'caixas' } : null,

    is_mva: 'mva' in rules,
    mva: rule('mva') ?? 0,
    use_wholesale_rule: 'wprice' in rules,
    wholesale_sale_price: rule('wprice') ?? null,
    is_wholesale: 'wmin' in rules,
    wholesale_quantity: rule('wmin') ?? 0,
    use_portion_in_wholesale: 'portion' in rules,
    sale_in_multiple: 'mult' in rules && !byPackage,
    multiple: 'mult_text' in rules ? rules['mult'] : (rule('mult') ?? 1),
    external_multiple: rule('ext') ?? 1,
    amount_in_stock: stock,
    order_purchase_limit: rule('limit') ?? null,

    // Null where there is no tax: for a missing field the app shows the badge "Preço contribuinte".
    icms: taxed ? (rule('icms') ?? null) : null,
    sale_price_icms: taxed && 'icmsprice' in rules,
    internal_st: taxed ? (rule('st') ?? null) : null,

    campaignsData: campaignOf(item, items),
    productsCampaignCashback: cashbackCampaign(item),
    additionals: servicesOf(item),
    references: Array.from({ length: rule('ref') ?? 0 }, (_, index) => ({
      id: id * 10 + index + 1,
      reference_description: ['Azul', 'Rosa', 'Verde', 'Preto'][index],
      resized_image: { image_h200: image },
      url: image,
    })),
    is_from_distribution_center: store.is_distribution_center,
    for_sale: !('unsold' in rules),

    // What the search index filters by, besides the fields above.
    market_place_id: store.is_market_place_main ? store.id : null,
    departament_id: item.department,
    section_id: item.section,
    productwallet: wallets
      .filter(({ departments }) => departments.includes(item.department))
      .map(({ id }) => id),
    price_table: store.price_tables,
    supplier_id: item.supplier_id,
    brand_id: item.brand_id,
  };
}

/** The products that a salesperson may sell: each of his wallets holds whole departments. */
export const wallets = [
  { id: '12', departments: [1, 2] },
  { id: '15', departments: [5, 6] },
];

export const departments: Record<number, string> = {
  1: 'Mercearia',
  2: 'Bebidas',
  3: 'Hortifrúti',
  4: 'Açougue e frios',
  5: 'Limpeza',
  6: 'Higiene e beleza',
  8: 'Pet',
  9: 'Eletro',
};

/** The first digit of a section is its department. */
export const sections: Record<number, string> = {
  11: 'Grãos e farinhas',
  12: 'Massas e molhos',
  13: 'Café da manhã e doces',
  14: 'Óleos e temperos',
  21: 'Sem álcool',
  22: 'Com álcool',
  31: 'Frutas',
  32: 'Verduras e legumes',
  41: 'Carnes e peixes',
  42: 'Frios e laticínios',
  51: 'Roupas',
  52: 'Casa',
  61: 'Cabelos',
  62: 'Higiene pessoal',
  63: 'Bebês',
  81: 'Cães',
  82: 'Gatos',
  91: 'Eletrodomésticos',
  92: 'TV e som',
  93: 'Celulares',
};

/** The first two digits of a category are its section. */
export const categories: Record<number, string> = {
  111: 'Arroz e cestas',
  112: 'Feijão',
  113: 'Farinhas',
  121: 'Massas',
  122: 'Molhos',
  131: 'Café',
  132: 'Biscoitos',
  133: 'Cereais e doces',
  141: 'Óleos e azeites',
  142: 'Temperos e açúcar',
  211: 'Águas',
  212: 'Refrigerantes',
  213: 'Sucos',
  221: 'Cervejas',
  222: 'Vinhos',
  311: 'Frutas frescas',
  321: 'Folhas e ervas',
  322: 'Legumes',
  411: 'Carnes',
  412: 'Aves e peixes',
  421: 'Queijos e frios',
  422: 'Leites e derivados',
  511: 'Sabão',
  512: 'Amaciantes',
  521: 'Limpeza geral',
  522: 'Papéis e sacos',
  611: 'Xampus e cremes',
  621: 'Corpo',
  622: 'Boca',
  631: 'Fraldas e lenços',
  811: 'Rações e petiscos',
  812: 'Acessórios para cães',
  821: 'Rações e sachês',
  822: 'Areia e acessórios',
  911: 'Portáteis',
  912: 'Linha branca',
  921: 'Televisores',
  922: 'Som',
  931: 'Telefones',
};
