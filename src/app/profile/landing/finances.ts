import type { ExternalSaleProfile, User } from '../../account/user.model';

type Finances = { of: 'customers' } | { of: 'himself'; idClient: string };

/** Whose financial history somebody may see: a seller his customers', a customer of the sales force his own. */
export function financesOf(
  user?: Pick<User, 'c2c_seller'> | null,
  profile?: Pick<ExternalSaleProfile, 'is_seller' | 'is_customer' | 'external_id'> | null,
): Finances | undefined {
  if (user?.c2c_seller || profile?.is_seller) return { of: 'customers' };
  return profile?.is_customer && profile.external_id
    ? { of: 'himself', idClient: profile.external_id }
    : undefined;
}
