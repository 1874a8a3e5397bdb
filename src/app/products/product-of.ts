import { numberIn } from '../shell/core/number-in';
import { innerRecordsOf, recordOf, recordsOf } from '../shell/core/records-of';
import type { Fields } from '../shell/core/settled';
import type {
  AdditionalService,
  CampaignTerms,
  FoundProduct,
  Product,
  ProductCampaign,
} from './product.model';

/** Texts that screens read without asking: a product without them gets empty ones. */
const givenTexts = [
  'sku',
  'barcode',
  'brand',
  'category',
  'market_name',
  'description',
  'image',
  'small_image',
] as const;

export const termFields: Fields<CampaignTerms> = {
  texts: ['seal_value', 'seal_color'],
  numbers: ['price', 'portion_price', 'min_quantity', 'max_quantity', 'on_min_quantity', 'on_max_quantity'],
};

/** What a product or a cart line tells of its campaign. */
export const campaignFields: Fields<ProductCampaign> = {
  texts: ['title', 'description', 'seal', 'seal_value', 'seal_color'],
  numbers: ['quantityTrigger', 'amountTrigger'],
  flags: ['isSynthetic'],
  textsOrNumbers: ['campaignNumber', 'discountOverall'],
  lists: {
    originItems: { numbers: ['trigger'] },
    targetItems: {
      numbers: ['quantityToReceive'],
      records: {
        detail: {
          texts: ['brand', 'name', 'image', 'measure_type', 'barcode', 'sku'],
          textsOrNumbers: ['measure'],
        },
      },
    },
  },
};

const shown: Fields<FoundProduct> = {
  texts: [
    ...givenTexts,
    'name',
    'variant_name',
    'seal',
    'seal_value',
    'seal_color',
    'measure_type',
    'unity_type',
  ],
  numbers: [
    'old_price',
    'sale_price',
    'bulk_price',
    'quantity_per_box',
    'mva',
    'wholesale_quantity',
    'external_multiple',
    'amount_in_stock',
    'order_purchase_limit',
    'icms',
    'internal_st',
  ],
  flags: [
    'is_low_price',
    'bulk',
    'is_bulk',
    'is_mva',
    'use_wholesale_rule',
    'is_wholesale',
    'use_portion_in_wholesale',
    'sale_in_multiple',
    'sale_price_icms',
    'is_from_distribution_center',
    'for_sale',
  ],
  textsOrNumbers: ['measure', 'multiple'],
  records: {
    resized_image: { texts: ['image_h200'] },
    resized_seal: { texts: ['image_h50'] },
    package_type_obj: { texts: ['value', 'plural'] },
    vendaro_campaign: termFields,
    productsCampaignCashback: {
      texts: ['ean', 'description'],
      numbers: ['qnt_minimum', 'cashback_amount_receive', 'value_max_document'],
      flags: ['cashback', 'is_percentage'],
    },
    campaignsData: campaignFields,
  },
};

const model: Fields<Product['references'][number]> = {
  texts: ['reference_description', 'url'],
  records: { resized_image: { texts: ['image_h200'] } },
};

/** A server's record as a product that is safe to draw. One without id, name or price counts as a failed read. */
export function productOf(record: unknown): Product {
  const [product] = productsOf([record]);
  return recordOf(product);
}

/** Those records of a list that can be used, as products that are safe to draw. */
export function productsOf(list: unknown): Product[] {
  const named = recordsOf<Product>(list, 'name', shown).map((record) => ({
    ...record,
    id: record.objectID ?? record.id,
  }));
  return recordsOf<Product>(named, 'id', ({ name }) => name !== '', hasPrice).map(completed);
}

export function hasPrice({ price }: { price?: unknown }): boolean {
  return amountOf(price) !== null;
}

/** Servers write some amounts as text. Null for what is no amount. */
export function amountOf(value: unknown): number | null {
  const amount = numberIn(value);
  return amount >= 0 && amount < Infinity ? amount : null;
}

function completed(record: Product): Product {
  const low_price = amountOf(record.low_price);
  const product: Product = {
    ...record,
    price: numberIn(record.price),
    low_price,
    is_low_price: !!low_price && !!record.is_low_price,
    max_price: amountOf(record.max_price),
    wholesale_sale_price: amountOf(record.wholesale_sale_price),
    bulk_portion: amountOf(record.bulk_portion) ?? 0,
    icms: record.icms ?? null,
    gallery: innerRecordsOf(record.gallery, 'url'),
    references: innerRecordsOf(record.references, 'id', model),
    additionals: innerRecordsOf<AdditionalService>(record.additionals, 'id', 'name', hasPrice, {
      texts: ['name', 'description'],
      numbers: ['price'],
    }),
  };
  for (const name of givenTexts) product[name] ??= '';
  return product;
}
