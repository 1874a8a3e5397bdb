import { documentFormat } from '../../../shell/form/field-format';
import type { OrderCustomer } from '../../order.model';

const longestName = 27;

interface CustomerTexts {
  /** In the band above the card. */
  short: string;
  name: string;
  document: string;
}

/** How a sale's card names its customer. */
export function customerTexts(customer?: OrderCustomer | null): CustomerTexts {
  const { type, pf, pj } = customer ?? {};
  if (type === 'pj') {
    return { short: shortened(pj?.name), name: pj?.trading_name ?? '', document: formatted(pj?.cnpj) };
  }
  const name = [pf?.first_name, pf?.last_name].filter(Boolean).join(' ');
  return { short: shortened(name), name, document: formatted(pf?.cpf) };
}

function shortened(name?: string | null): string {
  if (!name) return '';
  return name.length > longestName ? `${name.slice(0, longestName)}...` : name;
}

function formatted(document?: string | null): string {
  return documentFormat(document ?? '', '');
}
