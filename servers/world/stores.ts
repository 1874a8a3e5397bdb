import { day } from './dates.ts';
import { cents } from './items.ts';
import { cities, distance, nearest, type Position } from './places.ts';
import { storeSigns } from './store-categories.ts';
import { plain } from './text.ts';

/** A store as the servers send it, with a few facts on which only they act. */
export type Store = ReturnType<typeof ordinaryStore>;

/** It shows all electronics and holds their cart. Two other stores, the sellers, deliver them or hand them out. */
export const electronicsStore = 110;

/** `address` is "street, number, district"; `differs` says what an ordinary store doesn't have. */
export function store(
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

/** Open, delivers and hands out today, takes cards and Pix. */
function ordinaryStore(id: number, name: string, position: Position, address: string, category_id: string) {
  const [street, number, district] = address.split(', ');
  const { name: city, state } = nearest(cities, position)[0];
  const [lat, lng] = position;
  const image = `/img/store/${storeSigns[category_id]}.svg`;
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

    /** It sells the items of products.csv that have this letter, up to the item with the number `last_item`. */
    sells: 'S' as '' | 'S' | 'A' | 'D' | 'P' | 'E',
    last_item: Infinity,
    service_fee: 0,
    takes_bank_slips: false,
    /** A customer may have an order here repeated every week or month. */
    recurrence: false,
    /** Only partners see the store. */
    not_list_market: false,
    /** False for distribution centres and the sellers of electronics, which stand in no list of stores. */
    listed: true,
    /** The states whose price tables hold its products. */
    price_tables: [state],
    /** From this total on the app asks the buyer to identify himself. */
    limit_by_state: 0,
  };
}

export function providers(...names: string[]): { provider: string }[] {
  return names.map((provider) => ({ provider }));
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

/** Fruit and vegetables, meat and cold cuts. */
const freshDepartments = [3, 4];

/** The lines of each order that a cart becomes. Where a store splits its orders, fresh food travels apart. */
export function linesByOrder<Line extends { product: { main: number } }>(
  store: Store,
  lines: Line[],
): Line[][] {
  if (!store.is_split_orders) return [lines];
  return [...Map.groupBy(lines, ({ product }) => freshDepartments.includes(product.main)).values()];
}

/** What a partner earns on products of this price. */
export function commissionOf(store: Store, total: number): number {
  return store.c2c_has_seller_commission ? cents(total * 0.05) : 0;
}

/** The centre that sends a product when the store's own stock is used up. Only the supermarkets have one. */
export function supplyingCenter({ id }: Store): number | undefined {
  return id <= 105 ? 301 : undefined;
}

/** The store where products of this store are put into the cart: its own, but for the sellers of electronics. */
export function shopOf({ id, sells }: Pick<Store, 'id' | 'sells'>): number {
  return sells === 'E' ? electronicsStore : id;
}
