import { documentFormat } from '../../../shell/form/field-format';
import type { OrderCustomer } from '../../order.model';

const longestName = 27;

/** How a sale's card names its customer: `short` in the band above it, `name` and `document` within. */
export function customerTexts(
  customer?: OrderCustomer | null,
): Record<'short' | 'name' | 'document', string> {
  const { type, pf, pj } = customer ?? {};
  const person = [pf?.first_name, pf?.last_name].filter(Boolean).join(' ');
  const [title, name, document] =
    type === 'pj' ? [pj?.name, pj?.trading_name, pj?.cnpj] : [person, person, pf?.cpf];
  return {
    short: title && title.length > longestName ? `${title.slice(0, longestName)}...` : (title ?? ''),
    name: name ?? '',
    document: documentFormat(document ?? '', ''),
  };
}
