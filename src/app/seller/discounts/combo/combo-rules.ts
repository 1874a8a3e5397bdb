import type { Buyer } from '../../../markets/buyer';
import { calcIcms } from '../../../products/current-price';
import { amountOf, productsOf } from '../../../products/product-of';
import type { Product } from '../../../products/product.model';
import { innerRecordsOf, recordsOf } from '../../../shell/core/records-of';
import type { ComboItem, ProductFamily, ProgressiveCombo } from '../../discount.model';

export interface ComboStep extends ComboItem {
  /** On the whole selection, once this step and all before it are complete. */
  discount_percent: number;
  complete: boolean;
  /** It stands open. */
  active: boolean;
}

export type ChosenProduct = Pick<Product, 'id' | 'price'> & { quantity: number };

/** The steps of a combo at the buyer's prices. */
export function stepsOf(combo: ProgressiveCombo, buyer: Pick<Buyer, 'paysIcms' | 'market'>): ComboStep[] {
  return recordsOf<ComboItem>(combo.combo_items).map((step, position) => ({
    ...step,
    product_families: innerRecordsOf<ProductFamily>(step.product_families).map((family) => ({
      ...family,
      products: productsOf(innerRecordsOf(family.products)).map((product) => ({
        ...product,
        price: calcIcms(product, buyer, product.price),
      })),
    })),
    discount_percent: amountOf(combo.steps_discount?.[position]) ?? 0,
    complete: false,
    active: false,
  }));
}

export function verifyComboIsComplete({ product_families }: ComboItem, selection: ChosenProduct[]): boolean {
  return product_families.every((family) => surplusOf(family, selection) >= 0);
}

/** Whichever product leaves, the step is no longer complete. */
export function verifyComboWillBeIncomplete(
  { product_families }: ComboItem,
  selection: ChosenProduct[],
): boolean {
  return product_families.every((family) => surplusOf(family, selection) === 0);
}

/** Complete steps fold and the first incomplete one opens. Those after it don't count, whatever they hold. */
export function verifyCombos(steps: ComboStep[], selection: ChosenProduct[]): ComboStep[] {
  const gap = steps.findIndex((step) => !verifyComboIsComplete(step, selection));
  return steps.map((step, position) => {
    const complete = gap === -1 || position < gap;
    return { ...step, complete, active: !complete && (position === gap || step.active) };
  });
}

export function sumTotal(selection: ChosenProduct[], percent: number) {
  const total = selection.reduce((sum, { price, quantity }) => sum + price * quantity, 0);
  return { total, total_with_discounts: total - (percent / 100) * total };
}

function surplusOf({ products, min_quantity }: ProductFamily, selection: ChosenProduct[]): number {
  return products.filter(({ id }) => selection.some((chosen) => chosen.id === id)).length - min_quantity;
}
