import type { CampaignProductPrice } from '../markets/campaign-prices.service';
import type { CampaignLimits, Product, ProductId, SegmentedCampaign } from '../products/product.model';
import { getLimitValue, unlimited } from '../products/take-pay-rules';
import type { CartItem, CartLineUpdate, CartProductEntry } from './cart.model';

/** What a card sends in place of `unlimited` with the campaigns of `is_vendaro_campaign`. */
const unlimitedOnCard = 99_999;

/** What the customer chose for a product. */
export interface ProductChoice {
  /** In units. */
  quantity: number;
  /** Ids of services. */
  additionals?: number[];
  /** Id of the model. */
  reference?: ProductId | null;
  /** A seller's own. */
  customPrice?: number;
}

// Adds, which differ from screen to screen. The server adds their quantity to what a line holds.

export function cardEntry(
  product: Product,
  { quantity, additionals = [], customPrice }: ProductChoice,
): CartProductEntry {
  const line = { id: product.id, quantity, additionals };
  const segmented = segmentedOf(product);
  if (segmented && product.is_take_more_pay_less) return { ...line, ...takeMoreFields(product, segmented) };
  if (segmented) return { ...line, ...segmentedFields(product, segmented), reference: null };
  if (product.is_vendaro_campaign) {
    const { vendaro_campaign: campaign, validation } = product;
    return {
      ...line,
      is_campaign: true,
      campaign,
      bonus_limit_per_campaign: unlimitedOnCard,
      reference: null,
      validation,
    };
  }
  if (customPrice) return { ...line, price: customPrice, reference: null };
  const is_campaign = Object.keys(product.campaignsData ?? {}).length > 0;
  return { ...line, is_campaign, bonus_limit_per_campaign: unlimited, reference: null };
}

export function standardEntry(
  product: Product,
  { quantity, additionals = [], reference = null, customPrice }: ProductChoice,
): CartProductEntry {
  return {
    id: product.id,
    quantity,
    additionals,
    is_campaign: false,
    campaign: product.vendaro_campaign,
    reference,
    validation: product.is_vendaro_campaign ? product.validation : null,
    ...(customPrice ? { price: customPrice } : {}),
  };
}

/** `limits` are the user's for the campaign, when they could be read. */
export function campaignEntry(
  product: Product,
  {
    quantity,
    additionals = [],
    reference = null,
    limits,
  }: ProductChoice & { limits?: CampaignLimits | null },
): CartProductEntry {
  const line = { id: product.id, quantity, additionals };
  if (!hasCampaignRules(product)) return { ...line, reference, is_campaign: false };
  const type = product.campaignsData?.campaignType;
  const segmented = type === 'PROGRESSIVE_DISCOUNT' ? segmentedOf(product) : undefined;
  if (!segmented) return { ...line, ...limitFields(type, limits) };
  const { validation } = product;
  return { ...line, validation, campaign: segmented, ...limitFields(segmented.campaing_type, limits) };
}

export function segmentedEntry(
  product: Product,
  { quantity, additionals = [], reference = null }: ProductChoice,
): CartProductEntry {
  const line = { id: product.id, quantity, additionals };
  const segmented = hasCampaignRules(product) ? segmentedOf(product) : undefined;
  if (!segmented) return { ...line, reference, is_campaign: false };
  const fields = product.is_take_more_pay_less ? takeMoreFields : segmentedFields;
  return { ...line, ...fields(product, segmented) };
}

/** The line names the offer of the store that sends the product or hands it out. */
export function electronicsEntry(
  product: Product,
  { quantity, additionals = [], reference, customPrice }: ProductChoice,
  offer: Required<Pick<CartProductEntry, 'id' | 'delivery_type'>>,
): CartProductEntry {
  const campaign = hasCampaignRules(product) ? segmentedOf(product) : undefined;
  return {
    ...offer,
    quantity,
    additionals,
    reference: reference ?? '',
    ...(campaign && {
      validation: product.validation,
      campaign,
      ...limitFields(campaign.campaing_type, campaign),
    }),
    ...(customPrice ? { price: customPrice } : {}),
  };
}

/** What is added at a stored campaign price, which leaves no room for other campaigns. */
export function atStoredPrice(
  { id, quantity, additionals = [], reference = null, delivery_type }: CartProductEntry,
  { id_campaign, price }: CampaignProductPrice,
): CartProductEntry {
  const line = { id, quantity, additionals, bxcore_campaign_id: id_campaign, price, reference };
  return delivery_type ? { ...line, delivery_type } : line;
}

/** Gives a line a stored campaign price or, without one, takes it away: only an add can do that. */
export function thresholdEntry(
  { product, reference }: CartItem,
  quantity: number,
  storedPrice?: CampaignProductPrice,
): CartProductEntry {
  const entry = { id: product.id, quantity, additionals: [], reference: reference?.id ?? null };
  return storedPrice ? atStoredPrice(entry, storedPrice) : entry;
}

// Updates. They set a line's quantity, which is never multiplied by the product's `multiple`.

export function cardUpdate(product: Product, line: CartItem, quantity: number): CartLineUpdate {
  const segmented = segmentedOf(product);
  const campaign = segmented ? trimmed(segmented) : product.vendaro_campaign;
  return { ...pageUpdate(product, line, quantity), campaign, ...extrasOf(product) };
}

export function pageUpdate(product: Product, { id }: CartItem, quantity: number): CartLineUpdate {
  const campaign = segmentedOf(product) ?? product.vendaro_campaign;
  return { id, quantity, campaign, validation: product.validation };
}

/** From the page of a customer's own campaign. */
export function segmentedUpdate(product: Product, line: CartItem, quantity: number): CartLineUpdate {
  return { ...pageUpdate(product, line, quantity), ...extrasOf(product) };
}

export function electronicsUpdate(
  product: Product,
  { id }: CartItem,
  quantity: number,
  delivery_type: CartProductEntry['delivery_type'],
): CartLineUpdate {
  const campaign = segmentedOf(product) ?? null;
  return { id, quantity, additionals: [], delivery_type, campaign, validation: product.validation };
}

export function lineUpdate(line: CartItem, quantity: number): CartLineUpdate {
  const segmented = segmentedOf(line);
  return {
    id: line.id,
    quantity,
    additionals: [],
    is_campaign: true,
    reference: null,
    bonus_limit_per_campaign: unlimited,
    campaign: segmented && line.is_take_more_pay_less ? trimmed(segmented) : line.segmented_campaign,
    validation: line.validation,
    ...extrasOf(line),
  };
}

/** Without a limit, as when it can't be read, the line keeps the one that it has. */
export function campaignRefresh({ id }: CartItem, quantity: number, limit?: number): CartLineUpdate {
  const update = { id, quantity, additionals: [], is_campaign: true };
  return limit === undefined ? update : { ...update, bonus_limit_per_campaign: limit };
}

/** Whether a request may name the product's campaign. A closed combo counts as none, an empty record as one. */
export function hasCampaignRules({ campaignsData }: Product): boolean {
  return !!campaignsData && !campaignsData.isSynthetic;
}

function segmentedOf(record: Product | CartItem): SegmentedCampaign | undefined {
  return (record.is_segmented_campaign ? record.segmented_campaign : undefined) ?? undefined;
}

function segmentedFields(product: Product, campaign: SegmentedCampaign) {
  return {
    validation: product.validation,
    campaign: { ...campaign, price: product.segmented_campaign_original_price ?? campaign.price },
    ...limitFields(campaign.campaing_type, campaign),
  };
}

function takeMoreFields(product: Product, campaign: SegmentedCampaign) {
  return {
    validation: product.validation,
    campaign: trimmed(campaign),
    is_campaign: true,
    ...extrasOf(product),
  };
}

function extrasOf(record: Product | CartItem) {
  const segmented = segmentedOf(record);
  return segmented && record.is_take_more_pay_less ? { extras: segmented.extras } : {};
}

/** The campaign as the server gave it, without what the app has added. */
function trimmed(campaign: SegmentedCampaign): SegmentedCampaign {
  const copy = { ...campaign };
  for (const added of ['extras', 'calculated_price', 'discount_price', 'campaing_name'] as const)
    delete copy[added];
  return copy;
}

/** Only a limit of exactly 0 says that the campaign is used up. */
function limitFields(type: string | number | undefined, limits?: CampaignLimits | null) {
  const limit = getLimitValue(type, limits);
  return { is_campaign: limit !== 0, bonus_limit_per_campaign: bonusOf(limit) };
}

function bonusOf(limit?: number | null): number {
  return limit && limit > 0 ? limit : 0;
}
