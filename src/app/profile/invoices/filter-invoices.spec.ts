import type { Invoice } from './billigns.service';
import { filterInvoices } from './filter-invoices';

const now = Date.parse('2026-03-08T12:00:00Z');
const invoices = [
  { company_name: 'Borcelo Centro', ordered_at: '2026-03-01T12:00:00Z' },
  { company_name: 'Galpori', ordered_at: '2026-03-01T11:59:59Z' },
  { company_name: 'Borcelo Sul', ordered_at: '' },
] as Invoice[];

it.each([
  { wanted: {}, found: [0, 1, 2] },
  { wanted: { days: 7 }, found: [0] },
  { wanted: { days: 15 }, found: [0, 1] },
  { wanted: { store: 'BORCELO ' }, found: [0, 2] },
  { wanted: { store: '' }, found: [0, 1, 2] },
])('$wanted finds $found', ({ wanted, found }) => {
  expect(filterInvoices(invoices, wanted, now)).toEqual(found.map((index) => invoices[index]));
});
