// No screen asks for it yet: the products of `CatalogueSearchService`.

/** A product under the index's field names. */
export type ProductHit = Record<string, unknown>;

const sameName = [
  'category',
  'category_name',
  'category_id',
  'barcode',
  'name',
  'weight',
  'package_type',
  'package_quantity',
  'bulk',
  'bulk_portion',
  'measure_type',
  'image',
  'image_tag',
  'created_at',
  'updated_at',
  'sku',
  'amount_in_stock',
  'available',
  'physical_location',
  'bulk_price',
  'bulk_low_price',
  '_current_price',
  'is_wholesale',
  'wholesale_price',
  'wholesale_low_price',
  'wholesale_quantity',
  'use_portion_in_wholesale',
  'resume',
  'quantity_per_box',
  'sale_in_multiple',
  'external_multiple',
];

/** A hit under the catalogue's field names, without what only the index needs. */
export function productOfHit(hit: ProductHit): object {
  return {
    ...Object.fromEntries(sameName.map((name) => [name, hit[name]])),
    id: hit['objectID'],
    brand: hit['bulk'] === true ? `Porção de ${String(hit['bulk_portion'])}g` : hit['brand'],
    measure: hit['measure'] === 0 ? '' : hit['measure'],
    package_type_obj: hit['package_type_obj'] ?? {},
    resized_image: hit['resized_image'] ?? {},
    seal: hit['_seal'],
    resized_seal: hit['resized_seal'] ?? {},
    market: hit['market_id'],
    product: hit['product_id'],
    price: hit['_price'] ?? hit['price'],
    low_price: hit['_low_price_value'] ?? hit['low_price'],
    description: hit['_description'],
    gallery: hit['_gallery'],
    references: hit['_references'],
    additionals: hit['_additionals'],
    is_from_distribution_center: hit['_is_from_distribution_center'],
    productsCampaignCashback: hit['productsCampaignCashback'] ?? null,
    campaignsData: hit['campaignsData'] ?? null,
  };
}
