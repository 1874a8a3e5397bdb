import { documentDigits, documentOf } from '../account/document-of';
import type { User } from '../account/user.model';
import type { Market } from '../markets/market.model';

/** What the address of a store's loyalty offers tells of the store and of who looks at them. */
export function offersQuery({ external_code }: Pick<Market, 'external_code'>, user: User | null) {
  return {
    external_code,
    document: documentDigits(documentOf(user)),
    typeUser: user?.company?.cnpj ? 'CNPJ' : 'CPF',
  };
}
