import type { Position } from './places.ts';
import { partnerCategory, petCategory } from './store-categories.ts';
import { providers, type Store, store } from './stores.ts';

export function demoStores(): Store[] {
  return [
    // For the ordinary purchase.
    store(101, 'Borcelo Centro', [-2.53, -44.3], 'Rua das Mangueiras, 210, Centro', {
      minimum_purchase_amount: 50,
      service_fee: 3.9,
      has_exchange: true,
      is_nf_request: true,
      installments: 12,
      recurrence: true,
      provider: providers('cielo', 'quelvi', 'vr', 'ticket', 'pix', 'cashback'),
    }),
    // For delivery windows, split orders and a partner's sale.
    store(102, 'Borcelo Jardim Guará', [-2.505, -44.27], 'Avenida dos Guarás, 1500, Jardim Guará', {
      is_bookable_delivery: true,
      delivery_starts_at: '08:00:00',
      delivery_ends_at: '18:00:00',
      delivery_window: 2,
      is_split_orders: true,
      delivery_tax_free: true,
      c2c_has_seller_commission: true,
      provider: providers('cielo', 'pix', 'retirada'),
      takes_bank_slips: true,
    }),
    // Its orders are only picked up. It sells the products of store 101, and warns that it is crowded.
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
      takes_bank_slips: true,
    }),
    // It has no `filial_id`, so its campaign prices go by state and city.
    store(107, 'Galpori Teresina', [-5.09, -42.8], 'Avenida das Carnaúbas, 3000, Centro', {
      slug: 'galpori-atacado-teresina',
      category_id: 'atacado',
      is_wholesale: true,
      sells: 'A',
      takes_bank_slips: true,
    }),
    // Sells the products of both distribution centres. Each centre sends its own, so a buyer can have two carts here.
    store(108, 'Galpori Distribuição', [-2.59, -44.26], 'Rodovia dos Galpões, km 6, Distrito Industrial', {
      category_id: 'atacado',
      is_external_sale: true,
      external_sale: true,
      product_markets: [301, 302],
      limit_by_state: 500,
      sells: '',
      takes_bank_slips: true,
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
      takes_bank_slips: true,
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
    // These two deliver and hand out what store 110 sells.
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
    // So many that their list has a second page.
    ...Array.from({ length: 36 }, (_, index) => neighbourhoodStore(index + 1)),
  ];
}

function center(id: number, name: string, slug: string, position: Position, price_tables: string[]): Store {
  return store(id, name, position, 'Rodovia dos Galpões, km 9, Distrito Industrial', {
    category_id: 'atacado',
    slug,
    is_distribution_center: true,
    listed: false,
    sells: 'D',
    price_tables,
    takes_bank_slips: true,
  });
}

/** One of the stores around the centre of Imperatriz: each a little further out and in another direction. */
function neighbourhoodStore(number: number): Store {
  const direction = number * 2.4;
  const degreesAway = 0.004 + number * 0.002;
  const position: Position = [
    -5.5265 + degreesAway * Math.sin(direction),
    -47.4765 + degreesAway * Math.cos(direction),
  ];
  return store(1000 + number, `Borcelo Bairro ${number}`, position, `Rua dos Buritis, ${number}, Centro`, {
    has_pickup: number % 5 !== 0,
    last_item: 30,
  });
}
