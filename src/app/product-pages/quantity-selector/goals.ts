/*
 * Turns a product, its quantity and the quote for it into the sentences and bars that tell the
 * customer how far the next price or reward is. Three independent sources are asked: the stored
 * price, the campaign and the customer's segmented campaign, and each gives one goal or none. The
 * amounts come from the quote and the terms, so these must belong to the same quantity as the
 * standing. Everything here is a pure function of the standing.
 */
import { hasCampaignRules } from '../../cart/cart-entries';
import type { Quote, Terms } from '../../cart/quote';
import type { Buyer } from '../../markets/buyer';
import { calcPrice, shelfPrice } from '../../products/current-price';
import type { Product } from '../../products/product.model';
import { percentage, termsOf } from '../../products/take-pay-rules';
import { numberIn } from '../../shell/core/number-in';
import { numberToBRL } from '../../shell/widgets/number-to-brl.pipe';

/** Its parts are plain and bold in turn. */
type Sentence = string[];

/** What is missing for a better price or a reward, or what was won. */
interface Goal {
  sentences: Sentence[];
  /** The width of the bar. */
  bar: string;
  /**
   * Also false when the customer's limit is 0, although the bar is full then.
   */
  won: boolean;
  /**
   * Both prices are for one step of the counter, a whole package where it counts packages. Only
   * the goal of a stored price has them.
   */
  price?: number;
  oldPrice?: number;
  /** The reward is goods. */
  gift?: boolean;
}

export interface Standing {
  product: Product;
  quantity: number;
  buyer: Pick<Buyer, 'paysIcms' | 'market'>;
  terms: Terms;
  quote: Quote;
}

const lastDiscount: Sentence = ['Você atingiu o ', 'limite máximo', ' de desconto nesse produto'];
const lastReward: Sentence = ['Você atingiu o ', 'limite máximo', ' de recompensas nesse produto'];

/**
 * The order of the list is the order of the goals, and sources without one are dropped.
 */
export function goalsOf(standing: Standing): Goal[] {
  return [storedGoal(standing), campaignGoal(standing), segmentedGoal(standing)].filter((goal) => !!goal);
}

function storedGoal({ product, quantity, buyer, terms }: Standing): Goal | undefined {
  const { storedPrice, packageSize: size = 1 } = terms;
  // Written as a negated comparison so that a missing or unreadable quantity is refused along with
  // 0, by which the bar would be divided.
  if (!storedPrice || !(storedPrice.quantity > 0)) return undefined;
  const shelf = shelfPrice(product, buyer);
  // In an ordinary store a stored price that isn't below the shelf price is no goal. An external
  // sale shows it in any case.
  if (!buyer.market?.is_external_sale && storedPrice.price >= shelf) return undefined;
  // Counted in steps of the counter and rounded up. For a stored price from 20 units in packages
  // of 12, one package leaves 20 / 12 - 1 = 0.67, so 1 is missing; two packages reach it.
  const missing = Math.ceil(storedPrice.quantity / size - quantity);
  const won = missing <= 0;
  const sentence = won
    ? ['', 'Parabéns!', ' Você atingiu o novo valor:']
    : [lacks(missing), units(missing), ' para atingir o novo valor'];
  return {
    sentences: [sentence],
    bar: percentage(quantity, storedPrice.quantity / size),
    won,
    price: calcPrice(product, buyer, storedPrice.price) * size,
    oldPrice: won && shelf > storedPrice.price ? calcPrice(product, buyer, shelf) * size : undefined,
  };
}

function campaignGoal(standing: Standing): Goal | undefined {
  const { product, quote } = standing;
  if (!hasCampaignRules(product)) return undefined;
  const { campaignType, amountTrigger = 0, quantityTrigger = 0 } = product.campaignsData ?? {};
  const { missingCounter } = quote.figures;
  // The type decides both the kind of goal and what the missing figure means: `missingCounter` is
  // money in one reward and units in the other. An amount of 100 with 4 units at 15 leaves 40
  // reais. A type that isn't listed gives no goal.
  switch (campaignType) {
    case 'BXCORE_BUY_AMOUNT_EARN_DISCOUNT':
      return discountGoal(standing, ['Faltam ', reais(amountTrigger - quote.units * quote.unitPrice)]);
    case 'BXCORE_TAKE_PRODUCT_EARN_DISCOUNT':
      return discountGoal(standing, [
        lacks(quantityTrigger - quote.units),
        units(quantityTrigger - quote.units),
      ]);
    case 'BXCORE_BUY_AMOUNT_RECEIVE_PRODUCT':
      return rewardGoal(quote, [lacks(missingCounter), reais(missingCounter)]);
    case 'BXCORE_TAKE_PRODUCT_RECEIVE_PRODUCT':
      return rewardGoal(quote, [lacks(missingCounter), units(missingCounter)]);
    default:
      return undefined;
  }
}

function discountGoal({ product, terms, quote: { figures } }: Standing, missing: Sentence): Goal {
  const bar = figures.levepaguePercentage;
  const limit = terms.limits?.MoneyLimit;
  // Strictly 0: limits that haven't been read yet are undefined and must not look used up.
  if (limit === 0) return { sentences: [lastDiscount], bar: '100%', won: false };
  const discount = `${numberIn(product.campaignsData?.discountOverall) || 0}% de desconto`;
  // `missing` has to have exactly two parts, plain and bold, or the discount would lose its bold
  // turn. It may be zero or less, but is used only while the bar is short of 100%.
  if (bar !== '100%') return { sentences: [[...missing, ' para ganhar ', discount]], bar, won: false };
  return { sentences: [youWon(discount), lastDiscount], bar, won: true };
}

function rewardGoal({ figures, rewardLimit }: Quote, missing: Sentence): Goal {
  if (rewardLimit === 0) return { sentences: [lastReward], bar: '100%', won: false };
  const bar = figures.levepaguePercentage;
  const count = figures.quantityToReceive;
  const reward = `${count} ${count > 1 ? 'produtos' : 'produto'} grátis`;
  // Unlike with a discount, the count of rewards decides here and not the bar. With a limit of 2
  // and a counter of 1, the sentence still speaks of what is missing.
  const hasAll = figures.take3Pay2Counter >= rewardLimit;
  if (!hasAll) return { sentences: [[...missing, ' para ganhar ', reward]], bar, won: false, gift: true };
  const sentences = [youWon(reward)];
  if (figures.takeMorePayLessDiscount > 0) sentences.push(lastReward);
  return { sentences, bar, won: true, gift: true };
}

function segmentedGoal({ product, quote }: Standing): Goal | undefined {
  const campaign = product.is_segmented_campaign && product.segmented_campaign;
  if (!campaign || !campaign.campaing_name) return undefined;
  const { takeSegmentedPercentage: bar, missingCounter } = quote.figures;
  if (bar === '100%') {
    // Without campaign rules the product goes into the cart at its own price.
    if (!hasCampaignRules(product)) return undefined;
    return { sentences: [['', 'Parabéns!', ' Você atingiu o novo valor']], bar, won: true };
  }
  // With a minimum of 6 and 4 units in the quote, 2 are missing: "Faltam 2 unid.". Campaigns of
  // another name take the quote's own counter.
  const missing =
    campaign.campaing_name === 'SEGMENTED_CAMPAIGN'
      ? termsOf(product, campaign).minimum - quote.units
      : missingCounter;
  // The bar can be short of 100% with nothing left to count, and "Falta 0" would tell the customer
  // nothing.
  if (missing <= 0) return undefined;
  const portions = missing > 1 ? 'Porções' : 'Porção';
  const unit = product.is_bulk ? portions : 'unid.';
  return { sentences: [[lacks(missing), `${missing} ${unit}`, ' para ganhar o desconto']], bar, won: false };
}

function youWon(prize: string): Sentence {
  // The empty first part takes the plain turn, so that "Parabéns!" and the prize are the bold
  // ones.
  return ['', 'Parabéns!', ' Você ganhou:\u00a0', prize];
}

/**
 * Singular up to and including 1, so half a real is "Falta" and 1.50 is "Faltam".
 */
function lacks(count: number): string {
  return count > 1 ? 'Faltam ' : 'Falta ';
}

function units(count: number): string {
  return `${count} ${count > 1 ? 'unidades' : 'unidade'}`;
}

function reais(amount: number): string {
  // The no-break space keeps the symbol and the amount on one line.
  return `R$\u00a0${numberToBRL(amount)}`;
}
