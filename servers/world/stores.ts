import { day } from './dates.ts';
import { cents } from './items.ts';
import { plain } from './text.ts';
import { cities, distance, nearest, type Position } from './places.ts';

/** It shows the products and holds the cart; two sellers send them or hand them out. */
export const electronicsStore = 110;

/** A store as the servers send it, with a few facts on which only they act. */
export type Store = ReturnType<typeof ordinaryStore>;

export const petCategory = 'e3f7787e-68de-46c2-8d58-13e4199b07f7';
const partnerCategory = 'a6936988-dac9-487a-80b3-8ff85ca8d3bf';

export const categories = [
  category('supermercados', 'Supermercados'),
  category('atacado', 'Atacado'),
  category('empresas', 'Empresas'),
  // Stands for one store: its tile opens it at once.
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

export function demoStores(): Store[] {
  return [
    // The ordinary purchase.
    store(101, 'Borcelo Centro', [-2.53, -44.3], 'Rua das Mangueiras, 210, Centro', {
      minimum_purchase_amount: 50,
      service_fee: 3.9,
      has_exchange: true,
      is_nf_request: true,
      installments: 12,
      recurrence: true,
      provider: providers('cielo', 'quelvi', 'vr', 'ticket', 'pix', 'cashback'),
    }),
    // Delivery windows, split orders, a partner's sale.
    store(102, 'Borcelo Jardim Guará', [-2.505, -44.27], 'Avenida dos Guarás, 1500, Jardim Guará', {
      is_bookable_delivery: true,
      delivery_starts_at: '08:00:00',
      delivery_ends_at: '18:00:00',
      delivery_window: 2,
      is_split_orders: true,
      delivery_tax_free: true,
      c2c_has_seller_commission: true,
      provider: providers('cielo', 'pix', 'retirada'),
    }),
    // Pick-up only, with a warning; a counter that sells what 101 has.
    store(103, 'Borcelo Praia', [-2.488, -44.255], 'Rua do Farol Velho, 80, Praia Mansa', {
      has_delivery: false,
      delivery_day: { description: 'Sem entrega', date: null },
      high_flow: true,
      is_counter_sales_flow: true,
      product_markets: [101],
      virtual_store_from: 101,
      sells: '',
    }),
    store(104, 'Borcelo Noturno', [-2.535, -44.305], 'Travessa do Sereno, 12, Centro', {
      disabled: true,
      opening_status: { status: 'closed' },
    }),
    store(105, 'Clube Borcelo', [-2.54, -44.29], 'Avenida do Clube, 900, Areinha', {
      category_id: 'cashback',
      is_cashback: true,
    }),
    store(106, 'Galpori São Luís', [-2.57, -44.25], 'Rodovia dos Galpões, km 4, Distrito Industrial', {
      category_id: 'atacado',
      is_wholesale: true,
      filial_id: 106,
      minimum_purchase_amount: 200,
      recurrence: true,
      sells: 'A',
    }),
    // Without a branch of its own its campaign prices go by state and city.
    store(107, 'Galpori Teresina', [-5.09, -42.8], 'Avenida das Carnaúbas, 3000, Centro', {
      slug: 'galpori-atacado-teresina',
      category_id: 'atacado',
      is_wholesale: true,
      sells: 'A',
    }),
    // Sells what the centres have: two carts in one store.
    store(108, 'Galpori Distribuição', [-2.59, -44.26], 'Rodovia dos Galpões, km 6, Distrito Industrial', {
      category_id: 'atacado',
      is_external_sale: true,
      external_sale: true,
      product_markets: [301, 302],
      limit_by_state: 500,
      sells: '',
    }),
    store(109, 'Borcelo Empresas', [-2.532, -44.298], 'Rua das Mangueiras, 350, Centro', {
      category_id: 'empresas',
      is_salesforce_flow: true,
      has_product_wallet: true,
      external_code: 777,
      is_nf_request: true,
      is_bookable_delivery: true,
      delivery_starts_at: '08:00:00',
      delivery_ends_at: '18:00:00',
      delivery_window: 2,
      sells: 'D',
    }),
    store(110, 'Borcelo Eletro', [-2.515, -44.285], 'Avenida dos Guarás, 700, Jardim Guará', {
      category_id: 'eletro',
      is_market_place_main: true,
      installments: 10,
      sells: 'E',
    }),
    store(111, 'Galpori Pet', [-5.095, -42.79], 'Avenida das Carnaúbas, 3100, Centro', {
      category_id: petCategory,
      sells: 'P',
    }),
    store(112, 'Borcelo Parceiros', [-2.52, -44.29], 'Rua da Feira, 45, Centro', {
      category_id: partnerCategory,
      not_list_market: true,
      c2c_has_seller_commission: true,
      provider: providers('cielo', 'pix', 'retirada'),
    }),
    center(301, 'Galpori CD São Luís', 'galpori-borcelo', [-2.6, -44.27], ['MA', 'PI']),
    center(302, 'Galpori CD Teresina', 'galpori-teresina', [-5.12, -42.77], ['PI']),
    // These two pack and hand out what 110 sells.
    store(401, 'Eletro Norte', [-2.51, -44.275], 'Avenida dos Guarás, 1100, Jardim Guará', {
      category_id: 'eletro',
      listed: false,
      sells: 'E',
    }),
    store(402, 'Eletro Sul', [-2.55, -44.265], 'Rua da Vazante, 20, Vila Nova', {
      category_id: 'eletro',
      listed: false,
      sells: 'E',
    }),
    // Enough for a second page.
    ...Array.from({ length: 36 }, (_, index) => neighbourhoodStore(index + 1)),
  ];
}

/** Open, delivers and hands out today, paid by card and Pix: what the others differ from. */
function ordinaryStore(id: number, name: string, position: Position, address: string, category_id: string) {
  const [street, number, district] = address.split(', ');
  const { name: city, state } = nearest(cities, position)[0];
  const [lat, lng] = position;
  const image = `/img/store/${pictureOf[category_id]}.svg`;
  return {
    id,
    objectID: String(id),
    slug: plain(name).replaceAll(' ', '-'),
    company_name: name,
    image,
    imagem: image,
    cnpj: `30.100.200/${String(id).padStart(4, '0')}-00`,
    phone: `(98) 3200-${String(id).padStart(4, '0')}`,
    external_code: id,
    filial_id: null as number | null,
    category_id,
    full_address: `${street}, ${number} - ${district}, ${city} - ${state}`,
    street,
    number,
    zipcode: '65000-101',
    district,
    city,
    state,
    location: { lat, lng },
    position,
    coordinates: { lat, lng },
    disabled: false,
    opening_status: { status: 'open' as 'open' | 'closed' | 'not_available' },
    business_time: 'Segunda a sábado: 7h às 22h<br>Domingos e feriados: 7h às 20h',
    high_flow: false,
    online_sell: true,
    has_delivery: true,
    has_pickup: true,
    delivery_day: { description: 'Hoje', date: day() as string | null },
    pickup_day: { description: 'Hoje', date: day() as string | null },
    delivery_tax_free: false,
    delivery_estimated_time: 'Até 2 horas',
    information_delivery: 'Receba em até 2 horas',
    information_pickup: 'Retire em 1 hora',
    minimum_purchase_amount: 0,
    is_bookable_delivery: false,
    delivery_starts_at: undefined as string | undefined,
    delivery_ends_at: undefined as string | undefined,
    delivery_window: undefined as number | undefined,
    has_exchange: false,
    is_split_orders: false,
    is_nf_request: false,
    installments: 3,
    provider: providers('cielo', 'pix'),
    is_cashback: false,
    is_wholesale: false,
    is_external_sale: false,
    external_sale: false,
    is_salesforce_flow: false,
    is_salesforce_galpori: false,
    is_salesforce_customer_user: false,
    is_counter_sales_flow: false,
    is_market_place_main: false,
    is_distribution_center: false,
    has_product_wallet: false,
    product_markets: [] as number[],
    virtual_store_from: null as number | null,
    c2c_has_seller_commission: false,

    /** Letter in products.csv of what it sells, up to which item. */
    sells: 'S' as '' | 'S' | 'A' | 'D' | 'P' | 'E',
    last_item: Infinity,
    service_fee: 0,
    takes_bank_slips: [102, 106, 107, 108, 109, 301, 302].includes(id),
    /** Orders may repeat. */
    recurrence: false,
    /** Only partners see it. */
    not_list_market: false,
    /** Centres and the sellers of electronics stand in no list of stores. */
    listed: true,
    /** States whose price tables its products are in. */
    price_tables: [state],
    /** From this total on the buyer must identify himself. */
    limit_by_state: 0,
  };
}

function store(
  id: number,
  name: string,
  position: Position,
  address: string,
  differs: Partial<Store>,
): Store {
  return {
    ...ordinaryStore(id, name, position, address, differs.category_id ?? 'supermercados'),
    ...differs,
  };
}

function center(id: number, name: string, slug: string, position: Position, price_tables: string[]): Store {
  return store(id, name, position, 'Rodovia dos Galpões, km 9, Distrito Industrial', {
    category_id: 'atacado',
    slug,
    is_distribution_center: true,
    listed: false,
    sells: 'D',
    price_tables,
  });
}

function neighbourhoodStore(number: number): Store {
  const angle = number * 2.4;
  const away = 0.004 + number * 0.002;
  const position: Position = [-5.5265 + away * Math.sin(angle), -47.4765 + away * Math.cos(angle)];
  return store(1000 + number, `Borcelo Bairro ${number}`, position, `Rua dos Buritis, ${number}, Centro`, {
    has_pickup: number % 5 !== 0,
    last_item: 30,
  });
}

/** What a delivery costs, or undefined where the store doesn't deliver. */
export function deliveryFee(store: Store, position: Position): number | undefined {
  if (!store.has_delivery) return undefined;
  const kilometres = distance(store.position, position);
  if (store.is_distribution_center || store.is_external_sale || store.is_salesforce_flow) {
    return kilometres <= 600 ? 29.9 : undefined;
  }
  if (kilometres > 12) return undefined;
  if (store.delivery_tax_free) return 0;
  if (kilometres <= 3) return 7.9;
  return kilometres <= 8 ? 12.9 : 17.9;
}

/** Where a store splits its orders, fresh food travels apart from the rest. */
export function ordersApart<Line extends { product: { main: number } }>(
  store: Store,
  lines: Line[],
): Line[][] {
  const isFresh = ({ product }: Line) => store.is_split_orders && [3, 4].includes(product.main);
  return [...Map.groupBy(lines, isFresh).values()];
}

/** What a partner earns on products of this price. */
export function commissionOf(store: Store, total: number): number {
  return store.c2c_has_seller_commission ? cents(total * 0.05) : 0;
}

/** The centre that steps in when a store's own stock is used up. */
export function supplyingCenter({ id }: Store): number | undefined {
  return id <= 105 ? 301 : undefined;
}

const pictureOf: Record<string, string> = {
  [petCategory]: 'pet',
  atacado: 'atacado',
  eletro: 'eletro',
  supermercados: 'super',
  empresas: 'super',
  cashback: 'super',
  [partnerCategory]: 'super',
};

function category(category_id: string, name: string, picture = category_id) {
  return { category_id, name, image: `/img/category/${picture}.svg`, market: null as { id: number } | null };
}

function providers(...names: string[]): { provider: string }[] {
  return names.map((provider) => ({ provider }));
}

/** The store in which a store's goods are bought. */
export function shopOf({ id, sells }: Pick<Store, 'id' | 'sells'>): number {
  return sells === 'E' ? electronicsStore : id;
}
