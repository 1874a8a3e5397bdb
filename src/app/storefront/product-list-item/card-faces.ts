import type { Buyer } from '../../markets/buyer';
import { calcDiscount, currentPrice } from '../../products/current-price';
import type { CampaignTerms, Product, SegmentedCampaign } from '../../products/product.model';
import { numberToBRL } from '../../shell/widgets/number-to-brl.pipe';
import { withThousands } from '../../shell/widgets/with-thousands';

/** Pairs of plain words and the bold ones after them. */
export type Phrase = [plain: string, bold: string][];

export interface CardLine {
  look: 'note' | 'note is-green' | 'v-deal';
  phrase: Phrase;
  tap?: 'open' | 'price';
}

/** What a card says of a product, from the seal on its picture down. */
export interface CardFace {
  form: 'unavailable' | 'segmented' | 'loyalty' | 'regular';
  seal?: { text: string; color?: string };
  /** Struck through. */
  oldPrice?: string;
  price: string;
  lines: CardLine[];
}

type Viewer = Pick<Buyer, 'market' | 'paysIcms' | 'isSeller'>;
type Maybe<T> = T | false | null | undefined | 0;

/** One face, or two for a product that has both a customer's own campaign and a loyalty price. */
export function cardFaces(product: Product, buyer: Viewer, customPrice?: number): CardFace[] {
  if ('for_sale' in product && !product.for_sale) return [unavailableFace(buyer)];
  const segmented = product.is_segmented_campaign && product.segmented_campaign;
  const loyalty = product.is_vendaro_campaign && product.vendaro_campaign;
  const faces = given([
    segmented && segmentedFace(product, segmented, buyer),
    loyalty && loyaltyFace(product, loyalty, buyer),
  ]);
  return faces.length > 0 ? faces : [regularFace(product, buyer, customPrice)];
}

export function unitWord({ is_bulk }: Product): string {
  return is_bulk ? 'porção' : 'unid.';
}

function unavailableFace({ isSeller }: Viewer): CardFace {
  const lines = notes([isSeller && say`Estoque: ${'----'}`]);
  return { form: 'unavailable', seal: { text: 'Indiponível' }, price: '--,--', lines };
}

function segmentedFace(product: Product, campaign: SegmentedCampaign, buyer: Viewer): CardFace {
  const { from, upTo, price, units } = termsFor(product, campaign);
  const each = (amount: Maybe<number>): Maybe<Phrase> =>
    Number.isFinite(Number(amount ?? NaN)) && [
      ...say`por: ${money(Number(amount))}`,
      [` / ${unitWord(product)}`, ''],
    ];
  const code = campaign.extras?.benefit_type.code;
  const offer = product.is_take_more_pay_less
    ? [
        from > 0 && say`${`A ${from}ª ${product.is_bulk ? 'porções' : 'unidade'}`}`,
        code === 1 && each(campaign.discount_price),
        code === 2 && each(campaign.calculated_price),
      ]
    : [from > 0 && say`A partir de ${`${from} ${units}`}`, each(price)];
  return {
    form: 'segmented',
    seal: sealOf(campaign),
    oldPrice: product.is_low_price ? numberToBRL(product.old_price) : undefined,
    // With the buyer's tax, as its page and the cart have it.
    price: numberToBRL(product.normal_price ?? (product.sale_price || product.price)),
    lines: [
      ...notes([stLine(product)], 'price'),
      ...deal([...offer, upTo && say`Até ${`${upTo} ${units}`} por CPF`]),
      ...notes([boxLine(product, 'Caixa', 'com'), minimumLine(product)]),
      ...notes(sellerLines(product, buyer), 'open'),
    ],
  };
}

function loyaltyFace(product: Product, campaign: CampaignTerms, buyer: Viewer): CardFace {
  const { from, upTo, price, units } = termsFor(product, campaign);
  return {
    form: 'loyalty',
    seal: sealOf(campaign),
    oldPrice: numberToBRL(product.old_price),
    price: numberToBRL(price),
    lines: [
      ...notes([boxLine(product, '', 'com:'), minimumLine(product)]),
      ...deal([
        from > 1 && say`A partir de: ${`${from} ${units}`}`,
        upTo !== null && say`${`até ${upTo} ${units}`} por CPF`,
        ...(product.is_bulk ? sellerLines(product, buyer) : []),
      ]),
    ],
  };
}

function regularFace(product: Product, buyer: Viewer, customPrice?: number): CardFace {
  const { icms, mva, wholesale_sale_price, use_wholesale_rule, campaignsData } = product;
  const taxed = (price: number) => calcDiscount(product, buyer, Number(price), customPrice);
  const namesIcms = buyer.market?.is_external_sale && product.sale_price_icms && Number(icms) > 0;
  const isProgressive = campaignsData?.campaignType === 'PROGRESSIVE_DISCOUNT';
  const tier = isProgressive && Object.entries(campaignsData.progressiveTriggers ?? {}).at(-1);
  const wholesalePrice = use_wholesale_rule && !product.sale_in_multiple && mva > 1 && wholesale_sale_price;
  const taxpayerMark: CardLine = { look: 'note is-green', phrase: say`${'Preço contribuinte'}` };
  return {
    form: 'regular',
    seal: sealOf(product),
    oldPrice: product.is_low_price ? numberToBRL(taxed(product.price)) : undefined,
    price: numberToBRL(currentPrice(product, buyer, customPrice)),
    lines: [
      ...notes([namesIcms && say`Valor ICMS: ${`${icms}%`}`, stLine(product)]),
      ...given([!buyer.paysIcms && icms !== null && taxpayerMark]),
      ...notes([boxLine(product, 'caixa', 'com:'), !use_wholesale_rule && minimumLine(product)], 'open'),
      ...notes(sellerLines(product, buyer)),
      ...deal([
        tier &&
          say`O Preço pode chegar\naté ${money(taxed(tier[1]))} unid. a partir de ${`${tier[0]} unid.`}`,
      ]),
      ...(wholesalePrice
        ? deal([
            say`a partir de\n${`${mva} unid.`} ${numberToBRL(wholesalePrice)} unid.`,
            boxLine(product, 'Caixa', 'com'),
            ...sellerLines(product, buyer),
          ])
        : []),
    ],
  };
}

/** What is sold by weight counts in portions. */
function termsFor({ is_bulk }: Product, terms: CampaignTerms) {
  return is_bulk
    ? {
        from: terms.on_min_quantity,
        upTo: terms.on_max_quantity ?? null,
        price: terms.portion_price,
        units: 'porções',
      }
    : { from: terms.min_quantity, upTo: terms.max_quantity ?? null, price: terms.price, units: 'unid.' };
}

function sealOf({ seal_value, seal_color }: Pick<Product, 'seal_value' | 'seal_color'>): CardFace['seal'] {
  return seal_value ? { text: seal_value, color: seal_color } : undefined;
}

function stLine({ icms, internal_st }: Product): Maybe<Phrase> {
  return (icms ?? null) === null && internal_st && say`Valor ST: ${`${internal_st}%`}`;
}

function boxLine(product: Product, unnamed: string, joint: string): Maybe<Phrase> {
  const { quantity_per_box, is_bulk, unity_type } = product;
  return (
    !is_bulk && quantity_per_box && [[`${unity_type ?? unnamed} ${joint} `, `${quantity_per_box} unid.`]]
  );
}

function minimumLine({ is_mva, mva }: Product): Maybe<Phrase> {
  return is_mva && mva >= 2 && say`Compra mín. ${`${mva} unid.`}`;
}

function sellerLines({ amount_in_stock, order_purchase_limit }: Product, buyer: Viewer): Maybe<Phrase>[] {
  if (!buyer.isSeller) return [];
  return [
    say`Estoque: ${withThousands(amount_in_stock)}`,
    order_purchase_limit && say`Max por pedido: ${withThousands(order_purchase_limit)}`,
  ];
}

function notes(phrases: Maybe<Phrase>[], tap?: CardLine['tap']): CardLine[] {
  return given(phrases).map((phrase) => ({ look: 'note', phrase, tap }));
}

/** One box for all of them; none where there is nothing to say. */
function deal(phrases: Maybe<Phrase>[]): CardLine[] {
  const phrase = given(phrases).flatMap((one): Phrase => [...one, [' ', '']]);
  return phrase.length > 0 ? [{ look: 'v-deal', phrase, tap: 'open' }] : [];
}

/** What is put into the text stands in bold. */
function say(plain: TemplateStringsArray, ...bold: string[]): Phrase {
  return plain.map((words, index) => [words, bold.at(index) ?? '']);
}

/** An amount never wraps. */
function money(amount: number): string {
  return `R$\u00a0${numberToBRL(amount)}`;
}

function given<T>(things: Maybe<T>[]): T[] {
  return things.filter((thing): thing is T => !!thing);
}
