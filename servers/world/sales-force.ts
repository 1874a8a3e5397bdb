/*
 * Builds the demo salesperson, the customers with their addresses, and the profiles that tell in
 * which role a user buys. The tables of centres and customers are filled once, on loading, by the
 * two builder functions at the end. `demoCustomers` hands out copies, whereas the profiles point
 * at the tables' own records, so a change made through a profile stays in the tables.
 */
import { type Address, addressAt } from './places.ts';
import { digits } from './text.ts';

export interface ExternalSaleProfile {
  is_seller: boolean;
  is_customer: boolean;
  /**
   * The user's own code: `R500` for the salesperson, `C601` and the like for a customer. A
   * salesperson's sale must name it as `seller`.
   */
  external_id: string | null;
  document: string;
  product_wallets: Wallet[];
  seller: { document: string; name: string; market_list: typeof centers; product_wallets: Wallet[] } | null;
  customer: SellerCustomer | null;
}

/** A group of products that a salesperson may sell. */
interface Wallet {
  external_id: string;
}

/**
 * Derived from what `customer` returns, so a field added there belongs to the type at once.
 */
export type SellerCustomer = ReturnType<typeof customer>;

const centers = [
  center(301, 'galpori-borcelo', 'Galpori CD São Luís', 'Maranhão'),
  center(302, 'galpori-teresina', 'Galpori CD Teresina', 'Piauí'),
];

const customers = [
  customer(601, 'Mercadinho Boa Vista', '90.100.203/0001-42', 'MA', [301], {}),
  // Served by two centres, and pays taxes.
  customer(602, 'Empório Lagoa Azul', '90.100.204/0001-97', 'PI', [301, 302], { will_pay_icms: true }),
  // Served by no centre, and without credit.
  customer(603, 'Bar do Tião', '90.100.205/0001-31', 'MA', [], {
    history_finance: { has_recente_sale: false, has_limit: false, has_bloked: false, past_due_amount: 0 },
  }),
  // Owes money and is blocked.
  customer(604, 'Quitanda Flor do Campo', '90.100.206/0001-86', 'MA', [301], {
    history_finance: { has_recente_sale: true, has_limit: false, has_bloked: true, past_due_amount: 640.5 },
  }),
  // A person without a company. For her the credit service always fails.
  customer(605, 'Sônia Vale', '100.200.312-11', 'MA', [301], { fantasy_name: null, core_business: '' }),
  // Davi's company, which also has an account of its own.
  customer(606, 'Mercado Boa Hora', '90.100.202/0001-06', 'MA', [301], {}),
];

/**
 * The copy is deep, so changing a customer's `history_finance` or centres in one result leaves the
 * table and other results as they were.
 */
export function demoCustomers(): SellerCustomer[] {
  return structuredClone(customers);
}

/** Where the customers receive their goods, by the customer's id. */
export function demoCustomerAddresses(): Record<string, Address[]> {
  const entries = customers.map(({ id, state }) => {
    const zipcode = state === 'PI' ? '64000-101' : '65000-101';
    // Customer 601 gets address 6010. A bank-slip sale in a store searches for that id among the
    // addresses under the customer's id.
    return [id, [addressAt(zipcode, { id: id * 10, number: String(id), nickname: 'Loja', default: true })]];
  });
  return Object.fromEntries(entries) as Record<string, Address[]>;
}

export function profileOfSalesperson(): ExternalSaleProfile {
  const document = '10020030592';
  const product_wallets = [{ external_id: '12' }, { external_id: '15' }];
  return {
    is_seller: true,
    is_customer: false,
    external_id: 'R500',
    document,
    product_wallets,
    seller: { document, name: 'Renata Queiroz', market_list: centers, product_wallets },
    customer: null,
  };
}

/**
 * `external_id` must be in the table, `C601` to `C606`. For another one the search finds nothing,
 * and reading `document` throws.
 */
export function profileOfCustomer(external_id: string): ExternalSaleProfile {
  const customer = customers.find((customer) => customer.external_id === external_id)!;
  return {
    is_seller: false,
    is_customer: true,
    external_id,
    document: customer.document,
    product_wallets: [],
    seller: null,
    customer,
  };
}

function center(id: number, slug: string, company_name: string, state_name: string) {
  return { id, slug, image: '/img/store/atacado.svg', company_name, state_name };
}

/**
 * `differs` is spread last and replaces whole fields, so a `history_finance` given there must
 * bring all four values: none is merged in from the default.
 */
function customer(
  id: number,
  name: string,
  document: string,
  state: 'MA' | 'PI',
  distributions_center: number[],
  differs: { fantasy_name?: null; core_business?: string; will_pay_icms?: boolean; history_finance?: object },
) {
  const city = state === 'PI' ? 'Teresina' : 'São Luís';
  return {
    id,
    external_id: `C${id}`,
    document: digits(document),
    fantasy_name: name as string | null,
    name,
    core_business: 'Mercado',
    address: `Rua do Comércio, ${id} - Centro`,
    city,
    state,
    phone: `98900000${id}`,
    email: `compras${id}@vendaro.test`,
    will_pay_icms: false,
    distributions_center,
    history_finance: { has_recente_sale: true, has_limit: true, has_bloked: false, past_due_amount: 0 },
    ...differs,
  };
}
