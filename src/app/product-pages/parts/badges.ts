/*
 * Turns facts about a product, and in some cases about the buyer and his market, into short
 * Portuguese labels. Each exported function returns a list, empty when its fact doesn't hold, so a
 * page can join several into one row. They all build their lists through one helper, which takes a
 * condition, a text and a tone.
 */
import { stOf } from '../../cart/quote';
import type { Buyer } from '../../markets/buyer';
import { calcPrice } from '../../products/current-price';
import { getTypeUnitsProduct } from '../../products/get-type-units-product';
import type { Product } from '../../products/product.model';
import { minimumOf, wholesaleMinimumOf } from '../../products/quantity-rules';
import { numberToBRL } from '../../shell/widgets/number-to-brl.pipe';
import { withThousands } from '../../shell/widgets/with-thousands';

/** One fact about a product. */
export interface Badge {
  text: string;
  tone?: 'green' | 'amber';
}

/**
 * The ICMS rate is compared with null, so a rate of 0 still brings the badge, while an ST of 0
 * brings none.
 */
export function taxBadges(product: Product, { paysIcms }: Buyer): Badge[] {
  return [
    ...when(!paysIcms && product.icms !== null, 'Preço contribuinte', 'green'),
    ...when(stOf(product), `Valor ST: ${stOf(product)}%`),
  ];
}

export function icmsBadge({ icms }: Product, { market }: Buyer): Badge[] {
  return when(market?.is_external_sale && icms, `Valor ICMS: ${icms}%`);
}

/** The minimum quantity, or the one from which the wholesale price holds. */
export function mvaBadges(product: Product, buyer: Buyer): Badge[] {
  const { mva, is_bulk, use_wholesale_rule, sale_in_multiple, wholesale_sale_price: price } = product;
  // The chain ends in the price itself, so a missing or zero wholesale price drops the badge.
  const wholesale = use_wholesale_rule && mva > 1 && !sale_in_multiple && price;
  return [
    ...when(minimumOf(product) > 1, `Quantidade mínima de ${mva} ${is_bulk ? 'kg(s)' : 'unidades'}`),
    ...when(
      wholesale,
      `a partir de ${mva} unid. ${numberToBRL(calcPrice(product, buyer, price ?? 0))} unid.`,
      'amber',
    ),
  ];
}

export function wholesaleBadge(product: Product): Badge[] {
  const minimum = wholesaleMinimumOf(product);
  return when(minimum, `Quantidade mínima de ${minimum} ${getTypeUnitsProduct(product)}`);
}

export function packageBadge(product: Product, { market }: Buyer): Badge[] {
  const { external_multiple: count, package_type_obj, bulk } = product;
  // A count of 12 in bulk reads "12 kg(s)", a count of 1 otherwise "1 und".
  const contents = `${count} ${bulk ? 'kg' : 'und'}${count > 1 ? '(s)' : ''}`;
  return when(market?.is_external_sale && count > 0, `${package_type_obj?.value ?? ''} contém ${contents}`);
}

export function boxBadge(product: Product): Badge[] {
  const count = product.quantity_per_box;
  return inBox(product, `contém ${count} ${count === 1 ? 'unidade' : 'unidades'}`);
}

export function shortBoxBadge(product: Product): Badge[] {
  return inBox(product, `com ${product.quantity_per_box} unid.`);
}

export function sellerBadges(
  { amount_in_stock, order_purchase_limit }: Product,
  { isSeller }: Buyer,
): Badge[] {
  // A seller sees the stock even when it is 0, but a limit of 0 is left out.
  return [
    ...when(isSeller, `Estoque: ${withThousands(amount_in_stock)}`),
    ...when(isSeller && order_purchase_limit, `Max por pedido: ${withThousands(order_purchase_limit)}`),
  ];
}

/** Between which quantities the loyalty price holds. */
export function loyaltyBadges({ is_vendaro_campaign, vendaro_campaign: terms, is_bulk }: Product): Badge[] {
  if (!is_vendaro_campaign || !terms) return [];
  const minimum = is_bulk ? terms.on_min_quantity : terms.min_quantity;
  const maximum = is_bulk ? terms.on_max_quantity : terms.max_quantity;
  const unit = is_bulk ? 'porções' : 'unid.';
  // A minimum of 1 restricts nobody and isn't told. A maximum of 0 or none gives no second badge.
  return [
    ...when(minimum > 1, `A partir de: ${minimum} ${unit}`, 'amber'),
    ...when(maximum, `até ${maximum} ${unit} por CPF`, 'amber'),
  ];
}

function inBox({ quantity_per_box, is_bulk, unity_type }: Product, contents: string): Badge[] {
  return when(quantity_per_box && !is_bulk, `${unity_type || 'Caixa'} ${contents}`);
}

/**
 * The text is an argument, so callers build it even when the condition fails. It must therefore
 * cope with missing values, as "price ?? 0" does above.
 */
function when(holds: unknown, text: string, tone?: Badge['tone']): Badge[] {
  return holds ? [{ text, tone }] : [];
}
