import type { Buyer } from '../../../markets/buyer';
import { calcIcms } from '../../../products/current-price';
import { amountOf, productsOf } from '../../../products/product-of';
import type { Product } from '../../../products/product.model';
import { innerRecordsOf, recordsOf } from '../../../shell/core/records-of';
import { roundMoney, sumOf, takeOff } from '../../../shell/widgets/money';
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
  return recordsOf<ComboItem>(combo.combo_items, { texts: ['name', 'short_description'] }).map(
    (step, position) => ({
      ...step,
      product_families: innerRecordsOf<ProductFamily>(step.product_families, {
        texts: ['name'],
        numbers: ['min_quantity'],
      }).map((family) => ({
        ...family,
        products: productsOf(innerRecordsOf(family.products)).map((product) => ({
          ...product,
          price: calcIcms(product, buyer, product.price),
        })),
      })),
      discount_percent: amountOf(combo.steps_discount?.[position]) ?? 0,
      complete: false,
      active: false,
    }),
  );
}

function verifyComboIsComplete({ product_families }: ComboItem, selection: ChosenProduct[]): boolean {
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

export function verifyAllComboIsIncomplete(steps: ComboStep[]): boolean {
  return findLastCompleteIndex(steps) === -1;
}

/** -1 for none. */
export function findLastCompleteIndex(steps: ComboStep[]): number {
  return steps.findLastIndex(({ complete }) => complete);
}

/** The cart takes whole cents off each line: so does this, or the two would be cents apart. */
export function sumTotal(selection: ChosenProduct[], percent: number) {
  const lines = selection.map(({ price, quantity }) => roundMoney(price * quantity));
  return {
    total: sumOf(...lines),
    total_with_discounts: sumOf(...lines.map((line) => calcDiscount(line, percent))),
  };
}

function calcDiscount(total: number, percent: number): number {
  return takeOff(total, (total * percent) / 100);
}

function surplusOf({ products, min_quantity }: ProductFamily, selection: ChosenProduct[]): number {
  return products.filter(({ id }) => selection.some((chosen) => chosen.id === id)).length - min_quantity;
}
