/** Where a partner's commission is paid to. */
export interface PartnerBankAccount {
  /** The bank's code; "None" without an account. */
  bank: string;
  bank_display: string;
  bank_account_type: 'CC' | 'CP';
  /** Four characters. */
  bank_agency: string;
  bank_account: string | null;
  bank_variation: string;
}

/** Commission paid to a partner at one time. */
export interface PartnerStatementEntry {
  value: number;
  date: string;
  orders: { order_number: string; customer: string; commission: number }[];
}

/** An order that was placed through the partner. */
export interface PartnerSale {
  order_number: string;
  c2c_customer_name?: string | null;
  c2c_customer_company_name?: string | null;
  market_name: string;
  commission_total: number;
  status_display: string;
  ordered_at: string;
  total_price: number;
}

/** One of the businesses that a customer buys for. */
export interface BusinessProfile {
  id: number;
  fantasy_name: string;
  segment: { name: string } | null;
  rca_user: { rca_code: string } | null;
}

/** What a customer still has to pay, as the bank-slip gateway lists it. Amounts are reais. */
export interface FinancialTitle {
  financial_security_number?: string | null;
  financial_security_value?: number | null;
  /** Still owed. */
  open_value?: number | null;
  interest?: number | null;
  amount_paid?: number | null;
  issuance_date?: string | null;
  due_date?: string | null;
  /** The name "BOLETO" marks a bank slip. */
  collector_agent?: Named | null;
  /** 0 is overdue, 1 about to fall due, 2 on time. */
  status?: { status: number; description: string } | null;
  seller?: Named | null;
  company?: Named | null;
  filial?: Named | null;
}

interface Named {
  name: string;
}
