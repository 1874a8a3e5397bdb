import type { Buyer } from '../markets/buyer';
import { basePrice, calcPrice, offerPrice } from './current-price';
import type { CampaignItem, Product, Segmented } from './product.model';

/** A product, or a cart line that may carry the `sku` inside its product. */
export type Segmentable = Pick<Product, 'price'> &
  Partial<Pick<Product, 'sku' | 'low_price' | 'is_low_price' | 'icms' | 'sale_price_icms'>> & {
    product?: { sku: string };
  };

type Payer = Pick<Buyer, 'paysIcms' | 'market'>;

const cleared = {
  is_segmented_campaign: false,
  is_take_more_pay_less: false,
  segmented_campaign: null,
  validation: null,
};

/** Copies of the records: each with the customer's own campaign for it, or without any trace of one. */
export function verifySegmentedCampaign<T extends Segmentable>(
  records: T[],
  entries: CampaignItem[],
  buyer: Payer,
): (T & Segmented)[] {
  return records.map((record) => {
    const sku = record.sku ?? record.product?.sku;
    const entry = entries.find(({ data }) => data.product_id === sku);
    return { ...record, ...((entry && campaignFields(record, entry, buyer)) ?? cleared) };
  });
}

function campaignFields(record: Segmentable, { data, extras, validation }: CampaignItem, buyer: Payer) {
  const product = { low_price: null, is_low_price: false, icms: null, sale_price_icms: false, ...record };
  const fields = {
    is_segmented_campaign: true,
    validation,
    price: Number(data.price),
    normal_price: calcPrice(product, buyer, basePrice(product)),
    old_price: calcPrice(product, buyer, product.price),
  };
  if (data.campaing_type === 8 || data.campaing_type === 9) {
    return {
      ...fields,
      is_take_more_pay_less: false,
      segmented_campaign: { ...data, campaing_name: 'SEGMENTED_CAMPAIGN' },
      segmented_campaign_original_price: data.price,
    } satisfies Segmented;
  }
  if (data.campaing_type !== 14 || !extras?.benefit_type) return undefined;
  const prices = benefitPrices(offerPrice(product), extras.benefit_type);
  return {
    ...fields,
    is_take_more_pay_less: true,
    segmented_campaign: { ...data, extras, ...prices, campaing_name: 'TAKE_MORE_PAY_LESS' },
    segmented_campaign_original_price: prices?.calculated_price,
  } satisfies Segmented;
}

/** Not rounded: half a cent of one group adds up with that of the next. */
function benefitPrices(base: number, { code, value }: { code: number; value: number }) {
  if (code !== 1 && code !== 2) return undefined;
  const discount_price = code === 1 ? Number(value) : (base * value) / 100;
  return { calculated_price: base - discount_price, discount_price };
}
