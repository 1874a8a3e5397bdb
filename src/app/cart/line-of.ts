import type { Product, ProductId } from '../products/product.model';
import type { Cart, CartItem } from './cart.model';

/** A model as a product or a cart line names it. */
interface Model {
  id: ProductId;
  reference_description?: string;
}

export interface WantedLine {
  /** Only the line of this model. The product's own id stands for the line without a model. */
  model?: Model;
  /** The line to stay with when several would do. */
  lineId?: number;
}

/** A product's line, and its cart. Of several, the one of `lineId` comes first, then one under the product's own id. */
export function lineOf(
  carts: Cart[],
  product: Pick<Product, 'id'> & Partial<Pick<Product, 'sku'>>,
  { model, lineId }: WantedLine = {},
): { cart: Cart; line: CartItem } | undefined {
  const hasId = (line: CartItem) => same(line.product.id, product.id);
  const hasModel = ({ reference }: CartItem) =>
    !model || (reference ? isModel(reference, model) : same(model.id, product.id));
  const isWanted = (line: CartItem) => (hasId(line) || isOfferOf(product.sku, line)) && hasModel(line);
  const found = carts.flatMap((cart) => cart.items.filter(isWanted).map((line) => ({ cart, line })));
  return found.find(({ line }) => line.id === lineId) ?? found.find(({ line }) => hasId(line)) ?? found.at(0);
}

/** Whether both are the same model. Another store gives it an id of its own, and the same name. */
export function isModel(one: Model, other: Model): boolean {
  return (
    same(one.id, other.id) ||
    (!!one.reference_description && one.reference_description === other.reference_description)
  );
}

/** A line with a way of delivery holds some store's offer of the product, under that store's id. */
function isOfferOf(sku: string | undefined, line: CartItem): boolean {
  return !!sku && !!line.delivery_type && line.sku === sku;
}

/** The search index writes ids as text, the cart as numbers. */
function same(one: ProductId, other: ProductId): boolean {
  return String(one) === String(other);
}
