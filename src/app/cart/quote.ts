import type { Buyer } from '../markets/buyer';
import type { CampaignProductPrice } from '../markets/campaign-prices.service';
import { calcPrice, firstPrice, shelfPrice, withIcms } from '../products/current-price';
import type { CampaignLimits, Product } from '../products/product.model';
import { priceOfMany } from '../products/stored-price';
import { applyTakePayRules, type CampaignFigures, noFigures, unlimited } from '../products/take-pay-rules';
import { roundMoney } from '../shell/widgets/money';
import { hasCampaignRules } from './cart-entries';

type Payer = Pick<Buyer, 'paysIcms' | 'market'>;

/** What the price of a line depends on, beside product, quantity and buyer. */
export interface Terms {
  /** A seller's own, before taxes. */
  customPrice?: number;
  /** Holds from its minimum of units on. */
  storedPrice?: CampaignProductPrice;
  /** What is left of the product's campaign for this customer. */
  limits?: CampaignLimits;
  /** Units in one package, where the counter counts packages. */
  packageSize?: number;
  /** A count of 3 means three packages. Otherwise three units, unless three packages earn the stored price. */
  onlyPackages?: boolean;
}

/** What a page promises for a quantity. With `icms` and `st`, never less than the cart will charge. */
export interface Quote {
  units: number;
  /** Before taxes. */
  unitPrice: number;
  /** Taxes that the shelf price doesn't show: named beside the total, and added by the cart. */
  icms: number;
  st: number;
  /** At the price that holds for this quantity, before discounts. */
  total: number;
  /** Less the discounts. A percentage off is only named on the page, and not deducted. */
  toPay: number;
  figures: CampaignFigures;
  /** Groups that earn a gift or a free unit. 0 when the customer has had them all. */
  rewardLimit: number;
}

export function quote(product: Product, quantity: number, buyer: Payer, terms: Terms = {}): Quote {
  const { customPrice, limits } = terms;
  const units = unitsOf(quantity, terms);
  const unitPrice = firstPrice(
    customPrice,
    reachedPrice(product, quantity, terms),
    shelfPrice(product, buyer),
  );
  const taxed = withIcms(product, buyer, unitPrice);
  const shown = calcPrice(product, buyer, unitPrice);
  const st = roundMoney((units * unitPrice * stOf(product)) / 100);
  const total = roundMoney(units * shown);

  const rewardLimit = rewardLimitOf(limits);
  // The cart works discounts out on the price before taxes.
  const figures = product.campaignsData?.isSynthetic
    ? noFigures
    : applyTakePayRules({
        product: { ...atPrice(product, unitPrice), normal_price: unitPrice },
        quantity: units,
        unitPrice,
        total: roundMoney(units * unitPrice),
        limits: { MoneyLimit: limits?.MoneyLimit, QuantityLimit: rewardLimit },
        buyer,
      });
  const freeUnits = rewardLimit && figures.showTakeMorePayLessDiscount ? figures.takeMorePayLessDiscount : 0;
  const ofCampaign = freeUnits + figures.takeSegmentedDiscount + figures.applyDiscountValue;
  const discount = figures.vendaroDiscount + (hasCampaignRules(product) ? ofCampaign : 0);

  return {
    units,
    unitPrice,
    icms: roundMoney(units * (taxed - shown)),
    st,
    total,
    toPay: roundMoney(total - Math.max(0, discount)),
    figures,
    rewardLimit,
  };
}

/** Only 0 says that the customer has had all rewards: a missing or a negative limit is none. */
function rewardLimitOf(limits?: CampaignLimits): number {
  const limit = limits?.QuantityLimit;
  if (limit === 0) return 0;
  return limit && limit > 0 ? limit : unlimited;
}

/** The product as a line without any campaign's fields is charged. */
export function withoutCampaigns(product: Product, buyer: Payer): Product {
  return {
    ...atPrice(product, shelfPrice(product, buyer)),
    campaignsData: null,
    is_vendaro_campaign: false,
    is_segmented_campaign: false,
  };
}

/** A better price than the shelf's, once the quantity on the counter reaches it. */
export function reachedPrice(product: Product, quantity: number, terms: Terms): number | undefined {
  const stored = reachesStoredPrice(quantity, terms) ? terms.storedPrice : undefined;
  return stored?.price ?? priceOfMany(product, unitsOf(quantity, terms));
}

function reachesStoredPrice(quantity: number, { storedPrice, packageSize = 1 }: Terms): boolean {
  return !!storedPrice && quantity * packageSize >= storedPrice.quantity;
}

/** What the cart gets for a quantity on the counter. */
export function unitsOf(quantity: number, terms: Terms): number {
  return sellsPackages(quantity, terms) ? quantity * (terms.packageSize ?? 1) : quantity;
}

/** The highest quantity on the counter for which the cart gets no more than these units. */
export function countOf(units: number, terms: Terms): number {
  const { storedPrice, packageSize = 1 } = terms;
  const packages = Math.floor(units / packageSize);
  if (packageSize === 1 || sellsPackages(packages, terms)) return packages;
  const beforePackages = storedPrice ? Math.ceil(storedPrice.quantity / packageSize) - 1 : Infinity;
  return Math.min(units, beforePackages);
}

function sellsPackages(quantity: number, terms: Terms): boolean {
  return !!terms.onlyPackages || reachesStoredPrice(quantity, terms);
}

/** In per cent. It falls on every buyer, for products without ICMS. */
export function stOf({ icms, internal_st }: Product): number {
  return icms === null ? Number(internal_st) || 0 : 0;
}

function atPrice(product: Product, price: number): Product {
  return { ...product, price, low_price: null, is_low_price: false };
}
