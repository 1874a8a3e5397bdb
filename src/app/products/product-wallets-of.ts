import type { User } from '../account/user.model';

/** The parts of the catalogue that a seller or a partner may sell; none for anybody else. */
export function productWalletsOf(user: User | null): string[] {
  const profile = user?.external_sale_profile;
  if (!profile?.is_seller && !user?.c2c_seller) return [];
  return (profile?.product_wallets ?? []).map((wallet) => wallet.external_id);
}
