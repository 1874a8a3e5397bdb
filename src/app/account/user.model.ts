/** A person or company with an account, as the server describes it; the app adds the last three fields. */
export interface User {
  id: number;
  first_name: string;
  last_name: string;
  email: string;
  /** With dots and dash. */
  cpf: string | null;
  phone: string;
  phone_verified: boolean;
  /** As "dd/mm/yyyy". */
  birthdate: string;
  is_completed: boolean;
  terms_accepted: boolean;
  policies_accepted: boolean;
  marketing_terms_accepted: boolean;
  contact_terms_accepted: boolean;
  whatsapp_terms_accepted: boolean;
  /** The contact's position in his company; empty for persons. */
  positions: string;
  /** Only company accounts have one. */
  company: Company | null;
  /** No screen reads it. */
  is_rca_client: boolean;
  /** Prices carry the ICMS tax. */
  will_pay_icms: boolean;
  facematch_progress?: { in_progress: boolean };
  /** How far the pin of a delivery address may be moved, in kilometres. */
  perimeter: number;
  external_sale_profile: ExternalSaleProfile | null;
  /** Sells in the partner programme. */
  c2c_seller: boolean;
  c2c_status: '' | 'Aguardando aprovação' | 'Aprovado' | 'Negado';
  /** The person's code in the sales back office. */
  id_bxcore: string | null;

  token: string;
  /** No screen reads it: it is the same as `id`. */
  userId: number;
  /** When the last SMS code was asked for, as an ISO time. */
  last_phone_verification?: string;
}

export interface Company {
  cnpj: string;
  company_name: string;
  fantasy_name: string;
  social_registration: string;
  /** Name of the line of business. */
  business: string;
  phone: string;
  email: string;
  state: string;
  city: string;
  street: string;
  number: string;
  zipcode: string;
  district: string;
  complement: string;
  /** No screen reads it. */
  is_rca_client?: boolean;
}

/** What the user is in the group's sales system. */
export interface ExternalSaleProfile {
  is_seller: boolean;
  is_customer: boolean;
  external_id: string | null;
  /** Digits only. */
  document: string;
  product_wallets: ProductWallet[];
  seller: {
    document: string;
    name: string;
    market_list?: DistributionCenter[];
    product_wallets: ProductWallet[];
  } | null;
  /** The user's own record as a customer. The copy on the phone may hold a salesperson's customers instead. */
  customer: SellerCustomer | SellerCustomer[] | null;
}

/** Products that somebody may buy or sell. */
interface ProductWallet {
  external_id: string;
}

export interface DistributionCenter {
  id: number;
  slug: string;
  image: string;
  company_name: string;
  state_name: string;
}

/** A company that a salesperson buys for. */
export interface SellerCustomer {
  id: number;
  /** The customer's code in the sales back office. */
  external_id: string;
  /** Digits only. */
  document: string;
  fantasy_name: string | null;
  name: string;
  core_business: string;
  address: string;
  city: string;
  /** Also decides which price table applies. */
  state: string;
  phone: string;
  email: string;
  will_pay_icms: boolean;
  distributions_center: number[];
  history_finance: {
    has_recente_sale: boolean;
    has_limit: boolean;
    has_bloked: boolean;
    past_due_amount: boolean;
  };
}

/** What a customer may buy by bank slip at one branch, in reais. */
export interface CreditLimit {
  credit_limit: number;
  used_limit: number;
  /** What is left to spend. */
  tolerance_limit: number;
  user_active?: boolean;
  is_active: boolean;
  balance: number;
  description: string;
}

/** One term in which a bank slip may be paid. */
export interface PaymentDeadline {
  id: number;
  idAgente: number;
  descricao: string;
}

export interface PartnerProgrammeSwitch {
  c2c_enabled: boolean;
}

/** Leads a new customer from the registration over the phone check to the home tab. */
export interface NewUserEvent {
  /** The account is new and its phone or profile still unconfirmed. */
  newUser: boolean;
  /** The new customer has been asked to verify his phone: the home tab now welcomes him. */
  msgNewUser: boolean;
}

export interface Credentials {
  /** An e-mail address, a CPF or a CNPJ. */
  email: string;
  password: string;
}

/** A position or a line of business, as a registration offers it. */
export interface Choice {
  id: number;
  name: string;
}
