import { cents, currentPrice, type Item } from './items.ts';

const caio = '10020030240';
const lagoaAzul = '90100204000197';

/** Whether the holder of a document gets prices of his own. Visitors, who send zeros, don't, nor does Caio. */
export function takesPart(document: string): boolean {
  return !/^0*$/.test(document) && document !== caio;
}

interface Terms {
  type: 4 | 8 | 9 | 14;
  /** The customer's price as a share of today's. */
  factor: number;
  /** For how many units the price holds. Type 14 counts groups of `from` units, at most `to` of them. */
  from: number;
  to: number | null;
  /** What the last unit of each group costs: with code 1 `value` reais, with code 2 `value` per cent less. */
  benefit?: { code: 1 | 2; value: number };
}

/** By the value of the item's rule "seg". */
const termsOf: Record<string, Terms> = {
  '4': { type: 4, factor: 1, from: 1, to: null },
  '8': { type: 8, factor: 0.9, from: 3, to: 10 },
  '9': { type: 9, factor: 0.85, from: 6, to: null },
  '14a': { type: 14, factor: 1, from: 3, to: 2, benefit: { code: 1, value: 1 } },
  '14b': { type: 14, factor: 1, from: 2, to: 5, benefit: { code: 2, value: 50 } },
};

export type CustomersPrice = NonNullable<ReturnType<typeof customersPrice>>;

/** The price that only the holder of a document gets. */
export function customersPrice(item: Item, document: string) {
  if (!item.rules['seg'] || !takesPart(document)) return undefined;
  const { type, factor: usualFactor, from, to, benefit } = termsOf[item.rules['seg']];
  const isCheaperStill = document === lagoaAzul && usualFactor < 1;
  const factor = isCheaperStill ? usualFactor * 0.95 : usualFactor;
  const portion_price = cents(currentPrice(item) * factor);
  const kilogram = Number(item.rules['bulk']?.split(':')[1] ?? 0);
  return {
    data: {
      product_id: item.sku,
      campaing_type: type,
      price: kilogram ? cents(kilogram * factor) : portion_price,
      portion_price,
      min_quantity: from,
      max_quantity: to,
      on_min_quantity: from,
      on_max_quantity: to,
      seal_value: 'Só para você',
      seal_color: '#5B3FA8',
    },
    extras: benefit ? { benefit_type: benefit } : undefined,
    validation: null,
  };
}
