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
  value: number | string;
  date: string;
  orders: { order_number: string; customer: string; commission: number }[];
}

/** One of the businesses that a customer buys for. */
export interface BusinessProfile {
  id: number;
  fantasy_name: string;
  segment: { name: string };
  rca_user: { rca_code: string } | null;
}
