import { settings } from '../../settings/settings';

const sortedIndexes: Record<string, string | undefined> = {
  nameAsc: settings.algoliaIndexNameNameAsc,
  nameDesc: settings.algoliaIndexNameNameDesc,
  priceAsc: settings.algoliaIndexNamePriceAsc,
  priceDesc: settings.algoliaIndexNamePriceDesc,
};

/** Each order is an index of its own. Without a known one the best match comes first. */
export function productIndexUrl(order?: string | null): string {
  return `${settings.algoliaUrl}/1/indexes/${sortedIndexes[order ?? ''] ?? settings.algoliaIndexName}`;
}
