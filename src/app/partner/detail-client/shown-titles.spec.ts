import type { FinancialTitle } from '../partner.model';
import { calcTotal, calcTotalTitle, shownTitles, type TitleTab } from './shown-titles';

const title = (agent: string | null, description: string | null, value: unknown, open: unknown) =>
  ({
    collector_agent: agent && { name: agent },
    status: description && { description },
    financial_security_value: value,
    open_value: open,
  }) as FinancialTitle;

const titles = [
  title('BOLETO', 'Vencido', 0.1, 0.1),
  title('BOLETO', 'No Prazo', 0.2, '0.7'),
  title('CARTEIRA', 'Vencido', '50', 20),
  title(null, null, 350, null),
];

it.each<{ tab: TitleTab; status: string; count: number; issued: number; owed: number }>([
  { tab: 'BOLETO', status: 'Ver todos', count: 2, issued: 0.3, owed: 0.8 },
  { tab: 'BOLETO', status: 'No Prazo', count: 1, issued: 0.2, owed: 0.7 },
  { tab: 'BOLETO', status: 'Á vencer', count: 0, issued: 0, owed: 0 },
  { tab: '', status: 'Ver todos', count: 2, issued: 350, owed: 20 },
  { tab: '', status: 'Vencido', count: 1, issued: 0, owed: 20 },
])('tab "$tab" with $status shows $count titles', ({ tab, status, count, issued, owed }) => {
  const shown = shownTitles(titles, tab, status);
  expect([shown.length, calcTotalTitle(shown), calcTotal(shown)]).toEqual([count, issued, owed]);
});
