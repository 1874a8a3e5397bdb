import { cartRecord } from './cart-record.ts';
import type { Buyer, Cart, CartLine, DeliveryType } from './carts.ts';
import { found } from './found.ts';
import { sum } from './items.ts';
import { documentOf, type Person } from './people.ts';
import type { Product } from './products.ts';
import { Refusal } from './refusal.ts';
import { type SalesCampaign, salesCampaign } from './sales-campaigns.ts';
import { shopOf, type Store, supplyingCenter } from './stores.ts';
import { digits } from './text.ts';
import type { World } from './world.ts';

/** What the app sends for a product that it adds, or for a cart line that it changes. */
export interface Entry {
  /** The product's or the line's. */
  id: number | string;
  quantity: number;
  additionals?: number[];
  reference?: number | string | null;
  price?: number | string | null;
  bxcore_campaign_id?: number | null;
  validation?: string | null;
  delivery_type?: DeliveryType;
}

export interface Addition {
  market_id: number | string;
  products: Entry[];
  document?: string | null;
  campaign_id?: number | string | null;
}

/**
 * For whom somebody buys: himself, or the holder of the document that he names. A salesperson may name each of his
 * customers, a partner each of those who have bought from him.
 */
export function buyerOf(world: World, { user, buyers }: Person, named?: string | null): Buyer {
  const document = named ? digits(named) : documentOf(user);
  const customers = user.external_sale_profile?.is_seller ? world.customers : [];
  const allowed = [
    documentOf(user),
    digits(user.cpf ?? ''),
    ...buyers,
    ...customers.map((customer) => customer.document),
  ];
  if (!allowed.includes(document)) throw new Refusal(400, 'Cliente não encontrado');
  return { owner: user.id, document };
}

/** The buyer's open cart in a store for this product, or a new one. Each centre that sends products has its own. */
export function cartFor(world: World, buyer: Buyer, store: Store, product: Product): Cart {
  const isSentByCenter = product.is_from_distribution_center && product.market !== store.id;
  const center = isSentByCenter ? product.market : null;
  const open = world.openCarts(buyer.owner, buyer.document, store.id).find((cart) => cart.center === center);
  if (open) return open;
  const cart: Cart = {
    ...buyer,
    id: ++world.lastIds.cart,
    store: store.id,
    center,
    lines: [],
    changedAt: Date.now(),
    surprises: {},
    packageIds: {},
  };
  world.carts.push(cart);
  return cart;
}

/** The cart's line of a product, model and campaign list, or a new one without units. */
export function lineFor(
  world: World,
  cart: Cart,
  key: Pick<CartLine, 'product' | 'reference' | 'campaign'>,
): CartLine {
  const known = cart.lines.find(
    ({ product, reference, campaign }) =>
      product === key.product && reference === key.reference && campaign === key.campaign,
  );
  if (known) return known;
  const line = { ...key, id: ++world.lastIds.line, quantity: 0, additionals: [] };
  cart.lines.push(line);
  return line;
}

/** Puts all products into the buyer's carts, or none if one of them is refused. Gives the cart of the first. */
export function addItems(world: World, person: Person, addition: Addition): Cart {
  const buyer = buyerOf(world, person, addition.document);
  const store = world.store(shopOf(world.store(addition.market_id)));
  const campaign = addition.campaign_id ? found(salesCampaign(Number(addition.campaign_id))) : undefined;
  if (addition.products.length === 0) throw new Refusal(400, 'Nenhum produto informado');

  const accepted = addition.products.map((entry) => accept(world, person, store, entry, campaign));
  const carts = accepted.map((one) => putIn(world, buyer, store, one));
  return carts[0];
}

type Accepted = ReturnType<typeof accept>;

/** Checks one product of an addition, and says what its line will hold. */
function accept(world: World, person: Person, store: Store, entry: Entry, campaign?: SalesCampaign) {
  const product = world.product(Number(entry.id));
  if (!offers(world, store, product)) throw new Refusal(400, 'Produto não vendido nesta loja');
  if (campaign && !campaign.items.includes(world.itemOf(product.id).item))
    throw new Refusal(400, 'Produto fora da campanha');
  if (!Number.isInteger(entry.quantity) || entry.quantity < 1) throw new Refusal(400, 'Quantidade inválida');
  if (product.amount_in_stock === 0) throw new Refusal(400, 'Produto sem estoque');
  return {
    entry,
    product,
    key: { product: product.id, reference: modelOf(product, entry), campaign: campaign?.id },
    services: servicesOf(product, entry),
    price: priceOf(person, product, entry),
  };
}

function putIn(
  world: World,
  buyer: Buyer,
  store: Store,
  { entry, product, key, services, price }: Accepted,
): Cart {
  const cart = cartFor(world, buyer, store, product);
  const line = lineFor(world, cart, key);
  Object.assign(line, price);
  line.quantity = Math.min(line.quantity + entry.quantity, roomFor(world, cart, line));
  if (services.length > 0) line.additionals = services;
  line.validation = entry.validation ?? line.validation;
  line.deliveryType = entry.delivery_type ?? line.deliveryType;
  planSurprise(world, cart, line);
  return changed(world, cart);
}

/** Some products of the demo are gone, or there are fewer of them, when their cart is next checked. */
function planSurprise(world: World, cart: Cart, line: CartLine): void {
  const { item, rules } = world.itemOf(line.product);
  const willChange = 'gone' in rules || ('shrink' in rules && line.quantity > 1);
  if (willChange) cart.surprises[item] ??= 'due';
}

/**
 * Puts the products of an earlier order into the buyer's carts, as far as they are still on sale. A line that holds
 * as many already stays as it is, so asking twice doubles nothing.
 */
export function buyAgain(world: World, person: Person, ordered: Cart, document?: string): void {
  const buyer = buyerOf(world, person, document);
  const store = world.store(shopOf(world.store(ordered.store)));
  const onSale = ordered.lines
    .map((old) => ({ old, product: world.product(old.product) }))
    .filter(({ product }) => product.for_sale && product.amount_in_stock > 0);
  if (onSale.length === 0) throw new Refusal(400, 'Produtos indisponíveis');
  for (const { old, product } of onSale) {
    const cart = cartFor(world, buyer, store, product);
    const line = lineFor(world, cart, {
      product: product.id,
      reference: old.reference,
      campaign: old.campaign,
    });
    line.quantity = Math.min(Math.max(line.quantity, old.quantity), roomFor(world, cart, line));
    line.deliveryType ??= old.deliveryType;
    changed(world, cart);
  }
}

/** Sets a line's quantity, and its price when the app sends one. */
export function updateLine(world: World, person: Person, cart: Cart, entry: Entry): Cart {
  const line = lineOf(cart, entry.id);
  if (!Number.isInteger(entry.quantity)) throw new Refusal(400, 'Quantidade inválida');
  if (entry.quantity <= 0) return removeLines(world, cart, [line]);
  if (entry.quantity > roomFor(world, cart, line)) throw new Refusal(400, 'Quantidade acima do estoque');
  if (entry.price) Object.assign(line, priceOf(person, world.product(line.product), entry));
  line.quantity = entry.quantity;
  line.validation = entry.validation ?? line.validation;
  return changed(world, cart);
}

export function removeLines(world: World, cart: Cart, lines: CartLine[]): Cart {
  for (const line of lines) line.quantity = 0;
  return changed(world, cart);
}

/** Lowers a cart's quantities to what is in stock, and says which lines that changed or removed. */
export function checkCart(world: World, cart: Cart) {
  const before = cartRecord(world, cart).items;
  for (const line of cart.lines) {
    const { item, rules } = world.itemOf(line.product);
    if (cart.surprises[item] === 'due') {
      cart.surprises[item] = 'over';
      line.quantity = 'gone' in rules ? 0 : Math.max(1, Math.floor(line.quantity / 2));
    }
    line.quantity = Math.min(line.quantity, roomFor(world, cart, line));
  }
  const after = cartRecord(world, changed(world, cart));
  const quantityNow = new Map(after.items.map(({ id, quantity }) => [id, quantity]));
  const removed_items = before.filter(({ id }) => !quantityNow.has(id));
  const updated_items = before
    .filter(({ id, quantity }) => quantityNow.has(id) && quantityNow.get(id) !== quantity)
    .map(({ id }) => ({ item: { id } }));
  return {
    updated: removed_items.length + updated_items.length > 0,
    cart: after,
    updated_items,
    removed_items,
  };
}

/** Every change of a cart ends here. Lines without units are removed, and a cart without lines too. */
export function changed(world: World, cart: Cart): Cart {
  cart.lines = cart.lines.filter(({ quantity }) => quantity > 0);
  cart.changedAt = Date.now();
  if (cart.lines.length === 0) world.carts = world.carts.filter((other) => other !== cart);
  return cart;
}

export function lineOf(cart: Cart, id: number | string): CartLine {
  return found(cart.lines.find((line) => line.id === Number(id)));
}

/** A store offers its own products, those of the stores that it stands for, and those of its supplying centre. */
function offers(world: World, store: Store, { market }: Product): boolean {
  if (store.is_market_place_main) return world.store(market).sells === store.sells;
  return [store.id, ...store.product_markets, supplyingCenter(store)].includes(market);
}

/** The most units that a line may hold. All lines of a product share its stock and its limit. */
function roomFor(world: World, cart: Cart, line: CartLine): number {
  const { amount_in_stock, order_purchase_limit } = world.product(line.product);
  const others = cart.lines.filter((other) => other !== line && other.product === line.product);
  const taken = sum(others, ({ quantity }) => quantity);
  return Math.max(0, Math.min(amount_in_stock, order_purchase_limit ?? Infinity) - taken);
}

function modelOf(product: Product, { reference }: Entry): number | undefined {
  if (!reference || Number(reference) === product.id) return undefined;
  // For a product that a distribution centre sends, the app names the model of the store's own product. The centre's
  // product may have no such model.
  return product.references.find(({ id }) => id === Number(reference))?.id;
}

function servicesOf(product: Product, { additionals = [] }: Entry): number[] {
  const offered = product.additionals.map(({ id }) => id);
  if (!additionals.every((id) => offered.includes(id))) throw new Refusal(400, 'Adicional inválido');
  return additionals;
}

/**
 * The price that a line will have: a seller's own, or that of the wholesale campaign which the app names. When the
 * app sends neither, the line loses what it had.
 */
function priceOf(
  { user }: Person,
  product: Product,
  entry: Entry,
): Pick<CartLine, 'price' | 'storedCampaign'> {
  if (!entry.price || entry.bxcore_campaign_id) {
    return { price: undefined, storedCampaign: entry.bxcore_campaign_id ?? undefined };
  }
  const price = Number(entry.price);
  const isSeller = user.c2c_seller || user.external_sale_profile?.is_seller;
  const isInRange = price >= product.sale_price && price <= (product.max_price ?? product.sale_price);
  if (!isSeller || !isInRange) throw new Refusal(400, 'Preço não permitido');
  return { price, storedCampaign: undefined };
}
