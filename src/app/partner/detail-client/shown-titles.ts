import { toCents } from '../../shell/widgets/to-cents';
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
  return sumOf(titles.map(({ financial_security_value: value }) => (typeof value === 'number' ? value : 0)));
}

/** What is still owed on them. */
export function calcTotal(titles: FinancialTitle[]): number {
  return sumOf(titles.map(({ open_value }) => Number(open_value) || 0));
}

function sumOf(amounts: number[]): number {
  return toCents(amounts.reduce((sum, amount) => sum + amount, 0));
}
