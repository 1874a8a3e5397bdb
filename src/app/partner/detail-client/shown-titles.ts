import { sumOf } from '../../shell/widgets/money';
import type { FinancialTitle } from '../partner.model';

/** Bank slips, or every other charge. */
export type TitleTab = 'BOLETO' | '';

export const anyStatus = 'Ver todos';

/** The titles of a tab whose status has this description. */
export function shownTitles(titles: FinancialTitle[], tab: TitleTab, status: string): FinancialTitle[] {
  return titles
    .filter((title) => (title.collector_agent?.name === 'BOLETO') === (tab === 'BOLETO'))
    .filter((title) => status === anyStatus || title.status?.description === status);
}

/** What the titles were issued for. A value that is no number adds nothing. */
export function calcTotalTitle(titles: FinancialTitle[]): number {
  const values = titles.map(({ financial_security_value }) => financial_security_value);
  return sumOf(...values.filter((value) => typeof value === 'number'));
}

/** What is still owed on the titles. */
export function calcTotal(titles: FinancialTitle[]): number {
  return sumOf(...titles.map(({ open_value }) => open_value));
}
