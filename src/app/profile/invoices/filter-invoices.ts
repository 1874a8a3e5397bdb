import { searchFor } from '../../shell/widgets/without-accents';
import type { Invoice } from './billigns.service';

/** A period and a search never combine: the one that came last holds. */
export type InvoiceFilter = { days?: number } | { store: string };

const day = 86_400_000;

export function filterInvoices(invoices: Invoice[], wanted: InvoiceFilter, now = Date.now()): Invoice[] {
  if ('store' in wanted) {
    const isMeant = searchFor(wanted.store);
    return invoices.filter(({ company_name }) => isMeant(company_name));
  }
  const { days } = wanted;
  return days ? invoices.filter(({ ordered_at }) => now - Date.parse(ordered_at) <= days * day) : invoices;
}
