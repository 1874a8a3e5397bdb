/*
 * Prepares a discount list for a buyer and measures a selection against the list's minimums.
 * pricedList() comes first: it turns the server's amounts into numbers or null and adjusts the
 * prices. listTotals() relies on that, since it multiplies the prices and takes null for a minimum
 * that doesn't exist. It holds no state, so it can be called again after each change of the
 * selection.
 */
import type { Buyer } from '../../../markets/buyer';
import { calcIcms } from '../../../products/current-price';
import { amountOf, hasPrice } from '../../../products/product-of';
import { recordsOf } from '../../../shell/core/records-of';
import { sumOf, takeOff } from '../../../shell/widgets/money';
import { numberToBRL } from '../../../shell/widgets/number-to-brl.pipe';
import type { DiscountListDetail, DiscountListItem } from '../../discount.model';

type Minimums = Pick<DiscountListDetail, 'min_items_quantity' | 'min_value'>;
type Chosen = Pick<DiscountListItem, 'price' | 'value'> & { quantity: number };

/** How far the selection is from one of the list's minimums. */
interface Goal {
  /** In three parts, of which the middle one is bold. */
  title: [string, string, string];
  percent: number;
  reached: boolean;
}

interface ListTotals {
  conventionalPrice: number;
  discountPrice: number;
  discountPercent: number;
  goals: Goal[];
  /** The discount holds, and the list can be bought. */
  qualifies: boolean;
}

/**
 * One object shared by all goals that are reached, so it must not be changed by those who receive
 * it.
 */
const won: Goal = { title: ['', 'Lista com desconto ativo', ''], percent: 100, reached: true };

/** The server's list at the buyer's prices, without the products that have none. */
export function pricedList(
  detail: DiscountListDetail,
  buyer: Pick<Buyer, 'paysIcms' | 'market'>,
): DiscountListDetail {
  const products = recordsOf<DiscountListItem>(
    detail.products,
    ({ objectID }) => !!objectID,
    hasPrice,
    ({ value }) => amountOf(value) !== null,
    {
      texts: ['sku', 'barcode', 'brand', 'name', 'image'],
      numbers: ['price', 'value', 'low_price', 'icms', 'quantity_per_box', 'min_quantity'],
      flags: ['is_low_price', 'is_bulk', 'is_required'],
    },
  );
  return {
    min_items_quantity: amountOf(detail.min_items_quantity),
    min_value: amountOf(detail.min_value),
    products: products.map((record) => {
      // Both prices below are worked out from this record with its original amounts, so that
      // neither calculation starts from an already adjusted price.
      const item = { ...record, low_price: record.low_price ?? 0 };
      return {
        ...item,
        price: calcIcms(item, buyer, item.price),
        value: calcIcms(item, buyer, item.value),
        min_quantity: Math.max(1, amountOf(item.min_quantity) ?? 1),
      };
    }),
  };
}

export function listTotals({ min_items_quantity, min_value }: Minimums, chosen: Chosen[]): ListTotals {
  // Sums at the normal price. The minimum value is measured against this sum, not against the
  // discounted one.
  const conventionalPrice = sumOf(...chosen.map(({ price, quantity }) => price * quantity));
  const discountPrice = sumOf(...chosen.map(({ value, quantity }) => value * quantity));
  const goals: Goal[] = [];
  // The order matters: qualifies looks at the first goal only, so the goal by quantity has to be
  // pushed before the one by value.
  if (min_items_quantity !== null) goals.push(goalByQuantity(chosen.length, min_items_quantity));
  if (min_value !== null) goals.push(goalByValue(conventionalPrice, min_value));
  // A sum of 0 is returned as the percentage itself, which avoids a division by zero. Without any
  // goal, one chosen product is enough to qualify.
  return {
    conventionalPrice,
    discountPrice,
    discountPercent:
      conventionalPrice && percentOf(takeOff(conventionalPrice, discountPrice), conventionalPrice),
    goals,
    // Where the list has both minimums, only the number of products counts.
    qualifies: chosen.length > 0 && (goals.at(0)?.reached ?? true),
  };
}

/**
 * Counts different products, not pieces: two products of three give "Falta 1 produto" and 67
 * percent, whatever their quantities.
 */
function goalByQuantity(count: number, minimum: number): Goal {
  const missing = minimum - count;
  if (missing <= 0) return won;
  const verb = missing === 1 ? 'Falta' : 'Faltam';
  const products = missing === 1 ? '1 produto' : `${missing} produtos`;
  return {
    title: [verb, products, 'para ativar o desconto'],
    percent: percentOf(count, minimum),
    reached: false,
  };
}

/**
 * The verb is singular below 2 reais: "Falta R$ 1,50", but "Faltam R$ 2,00". A minimum of 0 counts
 * as reached before any division.
 */
function goalByValue(sum: number, minimum: number): Goal {
  const missing = takeOff(minimum, sum);
  if (missing <= 0) return won;
  return {
    title: [
      missing < 2 ? 'Falta' : 'Faltam',
      `R$ ${numberToBRL(missing)}`,
      'em produtos para ativar o desconto',
    ],
    percent: percentOf(sum, minimum),
    reached: false,
  };
}

/**
 * Rounding can show 100 too early: 199 of 200 reais is 99.5 percent and becomes 100. Whether a
 * goal is reached is therefore kept in its own flag.
 */
function percentOf(part: number, whole: number): number {
  return Math.round((100 * part) / whole);
}
