/** Records as the servers send them: field names are theirs. */

/** Ready for the customer, "(98) 90000-0001". */
type Phone = string;
/** "2026-05-31" */
export type Day = string;
/** "2026-05-31T14:05:00-03:00" */
export type DateTime = string;
/** "08:00:00" */
export type Clock = string;

/**
 * people.ts infers a User of its own from ordinaryUser(), with the same field names, so a change
 * to one doesn't reach the other.
 */
export interface User {
  id: number;
  first_name: string;
  last_name: string;
  email: string;
  cpf: string | null;
  phone: Phone;
  phone_verified: boolean;
  /** "dd/mm/yyyy" */
  birthdate: string;
  is_completed: boolean;
  terms_accepted: boolean;
  policies_accepted: boolean;
  marketing_terms_accepted: boolean;
  contact_terms_accepted: boolean;
  whatsapp_terms_accepted: boolean;
  /** What a company's contact does there; "" for persons. */
  positions: string;
  company: Company | null;
  is_rca_client: boolean;
  will_pay_icms: boolean;
  /**
   * ordinaryUser() leaves it undefined, which JSON omits, so readers must expect it to be absent.
   */
  facematch_progress?: { in_progress: boolean };
  /** Kilometres that a delivery pin may be moved. */
  perimeter: number;
  external_sale_profile: ExternalSaleProfile | null;
  c2c_seller: boolean;
  /**
   * Independent of c2c_seller: in the demo, Otávio is 'Aprovado' without being a seller.
   */
  c2c_status: '' | 'Aguardando aprovação' | 'Aprovado' | 'Negado';
  id_bxcore: string | null;
}

export interface Company {
  /**
   * Punctuated in the demo data, as '90.100.201/0001-53'. documentOf() in people.ts reduces it to
   * digits, the form in which purchases name their buyer.
   */
  cnpj: string;
  company_name: string;
  fantasy_name: string;
  social_registration: string;
  /** Name of the line of business. */
  business: string;
  phone: Phone;
  email: string;
  state: string;
  city: string;
  street: string;
  number: string;
  zipcode: string;
  district: string;
  complement: string;
  is_rca_client?: boolean;
}

/**
 * The type doesn't tie the two flags to seller and customer, so check the part itself for null
 * before reading it.
 */
export interface ExternalSaleProfile {
  is_seller: boolean;
  is_customer: boolean;
  external_id: string | null;
  document: string;
  product_wallets: { external_id: string }[];
  seller: {
    document: string;
    name: string;
    market_list: DistributionCenter[];
    product_wallets: { external_id: string }[];
  } | null;
  customer: SellerCustomer | null;
}

export interface DistributionCenter {
  id: number;
  slug: string;
  image: string;
  company_name: string;
  state_name: string;
}

export interface SellerCustomer {
  id: number;
  external_id: string;
  document: string;
  fantasy_name: string | null;
  name: string;
  core_business: string;
  address: string;
  city: string;
  /** Names the price table too. */
  state: string;
  phone: string;
  email: string;
  will_pay_icms: boolean;
  /**
   * Plain numbers, whereas a seller's market_list holds whole records.
   */
  distributions_center: number[];
  history_finance: {
    /**
     * The spelling here and in has_bloked is part of the record's format; correcting it would
     * break the match with the data.
     */
    has_recente_sale: boolean;
    has_limit: boolean;
    has_bloked: boolean;
    past_due_amount: number;
  };
}

/**
 * Has the same shape as Address in places.ts, where the coordinates are called Position, so
 * TypeScript accepts either for the other.
 */
export interface Address {
  id: number;
  street: string;
  number: string | null;
  complement: string;
  district: string;
  city: string;
  state: string;
  zipcode: string;
  /** Latitude, longitude. */
  coordinates: [number, number];
  default: boolean;
  nickname: string | null;
  location_discount?: number;
}
