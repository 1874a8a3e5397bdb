import { getTypeUnitsProduct } from '../../products/get-type-units-product';
import type { Product } from '../../products/product.model';
import {
  capQuantity,
  capTexts,
  type Counted,
  minimumOf,
  wholesaleMinimumOf,
} from '../../products/quantity-rules';

interface LineStep {
  /** What the line holds next; 0 deletes it, undefined leaves it as it is. */
  quantity?: number;
  /** Tells the customer that stock or order limit held the quantity down. */
  notice?: string;
  /** Tells him why the quantity can't go that low. */
  refusal?: string;
}

/** What becomes of the wish to bring a line from one quantity to another. */
export function lineStep(product: Counted & Pick<Product, 'bulk'>, from: number, wanted: number): LineStep {
  if (wanted < from) {
    const least = wholesaleMinimumOf(product);
    if (least > 0 && wanted < least) {
      const units = getTypeUnitsProduct(product);
      return { refusal: `A quantidade mínima para compra deste produto é de ${least} ${units}` };
    }
    if (wanted < minimumOf(product)) return { quantity: 0 };
  }
  const { quantity, by } = capQuantity(product, wanted);
  if (!by) return { quantity };
  const stays = quantity === 0 || (product.sale_in_multiple && wanted > from && quantity <= from);
  return { notice: capTexts[by], ...(!stays && { quantity }) };
}
