import { recordsOf } from '../shell/core/records-of';
import { hasPrice, termFields } from './product-of';
import type { CampaignItem } from './product.model';

/** The prices that campaigns grant a customer. Fails for what is no list. */
export function campaignItemsOf(list: unknown): CampaignItem[] {
  return recordsOf<CampaignItem>(list, ({ data }) => !!data && hasPrice(data), {
    records: {
      data: {
        texts: ['product_id', 'seal_value', 'seal_color'],
        numbers: [...(termFields.numbers ?? []), 'campaing_type'],
      },
      extras: { records: { benefit_type: { numbers: ['code', 'value'] } } },
    },
  });
}
