/*
 * Decides what a product's card says, without drawing it. A product that is not for sale gets one
 * bare face; otherwise each campaign with terms gives a face of its own, and the regular face
 * serves when there is none. Small functions phrase one fact each and answer an empty list when it
 * does not apply, so a face simply strings them together; `notes` then makes a line of each phrase
 * and `deal` puts several into one box. Prices come from the shared price functions and are only
 * formatted here.
 */
import type { Buyer } from '../../markets/buyer';
import { basePrice, calcDiscount, calcPrice, currentPrice, loweredPrice } from '../../products/current-price';
import type { CampaignTerms, Product, SegmentedCampaign } from '../../products/product.model';
import { priceWithin, promisedPrice } from '../../products/take-pay-rules';
import { numberToBRL } from '../../shell/widgets/number-to-brl.pipe';
import { withThousands } from '../../shell/widgets/with-thousands';

/** Plain words, each with the bold ones after them. */
export type Phrase = [plain: string, bold: string][];

export interface CardLine {
  look: 'note' | 'note is-green' | 'v-deal';
  phrase: Phrase;
  /**
   * Left out where a tap on the line has no meaning of its own.
   */
  tap?: 'open' | 'price';
}

/** What a card says of a product, from the seal on its picture down. */
export interface CardFace {
  /**
   * Names the function that made the face, so that the drawing side need not look at the product
   * again.
   */
  form: 'unavailable' | 'segmented' | 'loyalty' | 'regular';
  seal?: { text: string; color?: string };
  /** Struck through. */
  oldPrice?: string;
  price: string;
  lines: CardLine[];
}

/**
 * Only what the faces need of a buyer, so a plain object with three fields will do, as in the
 * spec.
 */
type Viewer = Pick<Buyer, 'market' | 'paysIcms' | 'isSeller'>;

/** One face, or two for a product that has both a customer's own campaign and a loyalty price. */
export function cardFaces(product: Product, buyer: Viewer, customPrice?: number): CardFace[] {
  // Only an explicit false counts: a product whose flag is missing is treated as for sale.
  if (product.for_sale === false) return [unavailableFace(buyer)];
  const { is_segmented_campaign, segmented_campaign, is_vendaro_campaign, vendaro_campaign } = product;
  const faces: CardFace[] = [];
  // The flag alone is not enough. Without terms there would be nothing to say, and the product
  // falls through to the next face.
  if (is_segmented_campaign && segmented_campaign)
    faces.push(segmentedFace(product, segmented_campaign, buyer));
  if (is_vendaro_campaign && vendaro_campaign) faces.push(loyaltyFace(product, vendaro_campaign, buyer));
  // A custom price has an effect on the regular face only; campaign faces ignore it.
  return faces.length > 0 ? faces : [regularFace(product, buyer, customPrice)];
}

export function unitWord({ is_bulk }: Product): string {
  return is_bulk ? 'porção' : 'unid.';
}

/**
 * Gives dashes for the price and, to a seller, for the stock, whatever the product's own figures
 * are.
 */
function unavailableFace({ isSeller }: Viewer): CardFace {
  return {
    form: 'unavailable',
    seal: { text: 'Indiponível' },
    price: '--,--',
    lines: isSeller ? notes([words('Estoque: ', '----')]) : [],
  };
}

/**
 * The main price is what the product costs outside the offer, and the promised price stands in the
 * box below it. A missing normal_price gives way to sale_price, and a sale_price of 0 to price.
 */
function segmentedFace(product: Product, campaign: SegmentedCampaign, buyer: Viewer): CardFace {
  return {
    form: 'segmented',
    seal: sealOf(campaign),
    oldPrice: product.is_low_price ? numberToBRL(product.old_price) : undefined,
    // With the buyer's tax, as its page and the cart have it.
    price: numberToBRL(product.normal_price ?? (product.sale_price || product.price)),
    lines: [
      ...notes(taxPhrases(product), 'price'),
      ...deal(segmentedOffer(product, campaign, buyer)),
      ...notes([...boxPhrases(product, 'Caixa', 'com'), ...minimumPhrases(product)]),
      ...notes(sellerPhrases(product, buyer), 'open'),
    ],
  };
}

function segmentedOffer(product: Product, campaign: SegmentedCampaign, buyer: Viewer): Phrase[] {
  const { from, upTo, units } = termsFor(product, campaign);
  const offer: Phrase[] = [];
  const fromWords = product.is_take_more_pay_less
    ? words('', `A ${from}ª ${product.is_bulk ? 'porções' : 'unidade'}`)
    : words('A partir de ', `${from} ${units}`);
  // The words are built before this test, so a missing or zero quantity never reaches the card. A
  // quantity of 1 does, unlike on the loyalty face.
  if (from > 0) offer.push(fromWords);
  const price = promisedPrice(product, campaign, buyer);
  // Without a promised price the quantities are still told, just without an amount.
  if (price !== undefined) offer.push(words('por: ', money(price), ` / ${unitWord(product)}`));
  if (upTo) offer.push(words('Até ', `${upTo} ${units}`, ' por CPF'));
  return offer;
}

/**
 * Here the main price is already the campaign's, and the old price is struck through whether or
 * not the product is marked as lowered. In the spec 10,00 is struck and 4,50 is the price of a
 * portion.
 */
function loyaltyFace(product: Product, campaign: CampaignTerms, buyer: Viewer): CardFace {
  const { from, upTo, units } = termsFor(product, campaign);
  const offer: Phrase[] = [];
  // A minimum of 1 is no condition, so it is not mentioned.
  if (from > 1) offer.push(words('A partir de: ', `${from} ${units}`));
  if (upTo !== null) offer.push(words('', `até ${upTo} ${units}`, ' por CPF'));
  // Stock and limit join the campaign's box, and only for a product sold by portions.
  if (product.is_bulk) offer.push(...sellerPhrases(product, buyer));
  return {
    form: 'loyalty',
    seal: sealOf(campaign),
    oldPrice: numberToBRL(calcPrice(product, buyer, product.old_price)),
    price: numberToBRL(priceWithin(product, campaign, buyer)),
    lines: [...notes([...boxPhrases(product, '', 'com:'), ...minimumPhrases(product)]), ...deal(offer)],
  };
}

/**
 * The order of the pushes is the order on the card: taxes, box and minimum, the seller's figures,
 * then the offers.
 */
function regularFace(product: Product, buyer: Viewer, customPrice?: number): CardFace {
  const { icms } = product;
  const lines: CardLine[] = [];
  // The tax is named apart only for an external sale. Number(null) is 0, so a product without ICMS
  // drops out, and so does a buyer without a store.
  const namesIcms = buyer.market?.is_external_sale && product.sale_price_icms && Number(icms) > 0;
  if (namesIcms) lines.push(...notes([words('Valor ICMS: ', `${icms}%`)]));
  lines.push(...notes(taxPhrases(product)));
  // The opposite condition to that of the ST line, which needs icms to be null, so the two never
  // stand together.
  if (!buyer.paysIcms && icms !== null)
    lines.push({ look: 'note is-green', phrase: words('', 'Preço contribuinte') });
  lines.push(...notes(boxPhrases(product, 'caixa', 'com:'), 'open'));
  // Under the wholesale rule mva is the quantity from which the wholesale price holds, so it is
  // not told as a minimum purchase too.
  if (!product.use_wholesale_rule) lines.push(...notes(minimumPhrases(product), 'open'));
  lines.push(...notes(sellerPhrases(product, buyer)));
  lines.push(...deal(lowestTierPhrases(product, buyer, customPrice)));
  lines.push(...deal(wholesalePhrases(product, buyer)));
  return {
    form: 'regular',
    seal: sealOf(product),
    oldPrice: product.is_low_price
      ? numberToBRL(calcDiscount(product, buyer, product.price, customPrice))
      : undefined,
    price: numberToBRL(currentPrice(product, buyer, customPrice)),
    lines,
  };
}

/** What is sold by weight counts in portions. */
function termsFor({ is_bulk }: Product, terms: CampaignTerms) {
  // For bulk the `on_` quantities count, otherwise the plain ones. With 2 and 6 against 1 and no
  // maximum, a bulk product reads "2 porções" up to 6. A missing maximum becomes null, which
  // loyaltyFace tests for.
  return is_bulk
    ? {
        from: terms.on_min_quantity,
        upTo: terms.on_max_quantity ?? null,
        units: 'porções',
      }
    : { from: terms.min_quantity, upTo: terms.max_quantity ?? null, units: 'unid.' };
}

/**
 * An empty or missing text means no seal, even if a colour is given.
 */
function sealOf({ seal_value, seal_color }: Pick<Product, 'seal_value' | 'seal_color'>): CardFace['seal'] {
  return seal_value ? { text: seal_value, color: seal_color } : undefined;
}

// The `…Phrases` functions answer an empty list where there is nothing to say.

function taxPhrases({ icms, internal_st }: Product): Phrase[] {
  // The rate is printed as it comes, so 12.5 reads "12.5%" with a point, while stock passes
  // through withThousands and reads "1.200,5".
  return icms === null && internal_st ? [words('Valor ST: ', `${internal_st}%`)] : [];
}

function boxPhrases(product: Product, unnamed: string, joint: string): Phrase[] {
  const { quantity_per_box, is_bulk, unity_type } = product;
  if (is_bulk || !quantity_per_box) return [];
  // The product's own unit goes first: without one, "Caixa", "com" and 12 give "Caixa com 12
  // unid.".
  return [words(`${unity_type ?? unnamed} ${joint} `, `${quantity_per_box} unid.`)];
}

function minimumPhrases({ is_mva, mva }: Product): Phrase[] {
  // A minimum of 1 binds nobody, so it is told from 2 on.
  return is_mva && mva >= 2 ? [words('Compra mín. ', `${mva} unid.`)] : [];
}

function sellerPhrases({ amount_in_stock, order_purchase_limit }: Product, buyer: Viewer): Phrase[] {
  if (!buyer.isSeller) return [];
  const stock = words('Estoque: ', withThousands(amount_in_stock));
  // A limit of 0 or none is not shown; the stock always is to a seller.
  if (!order_purchase_limit) return [stock];
  return [stock, words('Max por pedido: ', withThousands(order_purchase_limit))];
}

function lowestTierPhrases(product: Product, buyer: Viewer, customPrice?: number): Phrase[] {
  const { campaignsData } = product;
  if (campaignsData?.campaignType !== 'PROGRESSIVE_DISCOUNT') return [];
  // Object keys that are whole numbers are listed in ascending order, however they were written:
  // triggers for 10, 2 and 5 come as 2, 5, 10, and the last is the greatest quantity. No triggers
  // give undefined.
  const tier = Object.entries(campaignsData.progressiveTriggers ?? {}).at(-1);
  if (!tier) return [];
  const [quantity, price] = tier;
  const lowest = loweredPrice(product, buyer, Number(price), basePrice(product, customPrice));
  return [words('O Preço pode chegar\naté ', money(lowest), ' unid. a partir de ', `${quantity} unid.`)];
}

function wholesalePhrases(product: Product, buyer: Viewer): Phrase[] {
  const { use_wholesale_rule, sale_in_multiple, mva, wholesale_sale_price } = product;
  // Written as a negation because a missing mva compares false with 1 and has to end here; `mva <=
  // 1` would let it through.
  if (!use_wholesale_rule || sale_in_multiple || !(mva > 1) || !wholesale_sale_price) return [];
  return [
    words(
      'a partir de\n',
      `${mva} unid.`,
      ' ',
      numberToBRL(calcPrice(product, buyer, wholesale_sale_price)),
      ' unid.',
    ),
    ...boxPhrases(product, 'Caixa', 'com'),
    ...sellerPhrases(product, buyer),
  ];
}

/** A line for each phrase. */
function notes(phrases: Phrase[], tap?: CardLine['tap']): CardLine[] {
  // Every line shares the same tap, so phrases that need different ones take separate calls.
  return phrases.map((phrase) => ({ look: 'note', phrase, tap }));
}

/** One box for all phrases. */
function deal(phrases: Phrase[]): CardLine[] {
  // Without this an offer with nothing to say would still draw an empty box.
  if (phrases.length === 0) return [];
  // The added pair puts a space between phrases that were written to stand alone.
  const phrase = phrases.flatMap((one): Phrase => [...one, [' ', '']]);
  return [{ look: 'v-deal', phrase, tap: 'open' }];
}

/** Plain and bold words in turn. */
function words(...parts: string[]): Phrase {
  const phrase: Phrase = [];
  // Takes the parts two by two: "Até ", "6 unid.", " por CPF" give a pair with bold words and then
  // " por CPF" with an empty bold part. A phrase that starts in bold therefore needs an empty
  // first part.
  for (let index = 0; index < parts.length; index += 2) phrase.push([parts[index], parts[index + 1] ?? '']);
  return phrase;
}

/** An amount never wraps. */
function money(amount: number): string {
  return `R$\u00a0${numberToBRL(amount)}`;
}
