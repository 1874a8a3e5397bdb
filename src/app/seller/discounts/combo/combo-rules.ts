import type { Buyer } from '../../../markets/buyer';
import { basePrice, calcIcms } from '../../../products/current-price';
import { amountOf, productsOf } from '../../../products/product-of';
import { percentageValue } from '../../../products/take-pay-rules';
import { innerRecordsOf, recordsOf } from '../../../shell/core/records-of';
import { sumOf, takeOff } from '../../../shell/widgets/money';
import type { ComboItem, ComboProduct, ProductFamily, ProgressiveCombo } from '../../discount.model';

export interface ComboStep extends ComboItem {
  /** The discount on the whole selection, once this step and all before it are complete. */
  discount_percent: number;
  complete: boolean;
  /** Whether its products are shown. */
  active: boolean;
}

export type ChosenProduct = Pick<ComboProduct, 'id' | 'price' | 'untaxed'> & { quantity: number };

type PriceBuyer = Pick<Buyer, 'paysIcms' | 'market'>;

/** The steps of a combo at the buyer's prices. */
export function stepsOf(combo: ProgressiveCombo, buyer: PriceBuyer): ComboStep[] {
  const steps = recordsOf<ComboItem>(combo.combo_items, { texts: ['name', 'short_description'] });
  return steps.map((step, position) => ({
    ...step,
    product_families: familiesOf(step, buyer),
    discount_percent: amountOf(combo.steps_discount?.[position]) ?? 0,
    complete: false,
    active: false,
  }));
}

function familiesOf(step: ComboItem, buyer: PriceBuyer): ProductFamily[] {
  const families = innerRecordsOf<ProductFamily>(step.product_families, {
    texts: ['name'],
    numbers: ['min_quantity'],
  });
  return families.map((family) => {
    const products = productsOf(innerRecordsOf(family.products));
    return {
      ...family,
      products: products.map((product) => ({
        ...product,
        price: calcIcms(product, buyer, product.price),
        untaxed: basePrice(product),
      })),
    };
  });
}

function verifyComboIsComplete({ product_families }: ComboItem, selection: ChosenProduct[]): boolean {
  return product_families.every((family) => surplusOf(family, selection) >= 0);
}

/** Whether the step is complete and would be so no longer without any one of its products. */
export function verifyComboWillBeIncomplete(
  { product_families }: ComboItem,
  selection: ChosenProduct[],
): boolean {
  return product_families.every((family) => surplusOf(family, selection) === 0);
}

/**
 * Says which steps the selection completes: all before the first incomplete one. The steps after that don't count,
 * whatever they hold. Complete steps close, and the first incomplete one opens.
 */
export function verifyCombos(steps: ComboStep[], selection: ChosenProduct[]): ComboStep[] {
  const firstIncomplete = steps.findIndex((step) => !verifyComboIsComplete(step, selection));
  return steps.map((step, position) => {
    const complete = firstIncomplete === -1 || position < firstIncomplete;
    const isNext = position === firstIncomplete;
    return { ...step, complete, active: !complete && (isNext || step.active) };
  });
}

export function verifyAllComboIsIncomplete(steps: ComboStep[]): boolean {
  return findLastCompleteIndex(steps) === -1;
}

/** -1 while no step is complete. */
export function findLastCompleteIndex(steps: ComboStep[]): number {
  return steps.findLastIndex(({ complete }) => complete);
}

/** The discount is taken off line by line, in whole cents, as the cart does it. */
export function sumTotal(selection: ChosenProduct[], percent: number) {
  const total = sumOf(...selection.map(({ price, quantity }) => price * quantity));
  const discounts = selection.map(({ untaxed, quantity }) => percentageValue(untaxed * quantity, percent));
  return { total, total_with_discounts: takeOff(total, ...discounts) };
}

/** How many products are chosen beyond those that the family asks for. */
function surplusOf({ products, min_quantity }: ProductFamily, selection: ChosenProduct[]): number {
  return products.filter(({ id }) => selection.some((chosen) => chosen.id === id)).length - min_quantity;
}
