import { day } from './dates.ts';
import { cents, currentPrice, type Item } from './items.ts';

/** Services that can be bought with a product. */
const services: Record<string, { id: number; name: string; description: string; price: number | string }> = {
  fatiar: { id: 1, name: 'Fatiar', description: 'Fatiamos para você', price: 0 },
  presente: { id: 2, name: 'Embalagem para presente', description: 'Com laço e cartão', price: 6.5 },
  // The servers send this price as text.
  garantia: { id: 3, name: 'Garantia estendida', description: 'Mais 12 meses', price: '89.90' },
  instalacao: { id: 4, name: 'Instalação', description: 'Em até 3 dias', price: 120 },
};

export function servicesOf({ rules }: Item) {
  return rules['add'] ? rules['add'].split('+').map((name) => services[name]) : [];
}

export interface Campaign {
  id: number;
  campaignNumber: number;
  campaignType: string;
  /** A closed combo, for which the app runs no rule. */
  isSynthetic: boolean;
  title: string;
  description: string;
  seal: string;
  seal_value: string;
  seal_color: string;
  quantityTrigger?: number;
  amountTrigger?: number;
  discountOverall?: number | string;
  originItems?: { trigger: number }[];
  targetItems?: { quantityToReceive: number; detail: { image: string; name: string; barcode: string } }[];
  progressiveTriggers?: Record<string, number>;
}

/** The most that a campaign gives to one line: reais, and groups. */
export const campaignLimits = { MoneyLimit: 50, QuantityLimit: 5, max_quantity: 24 };

/** The campaign that runs on a product; an empty record when none does. */
export function campaignOf(item: Item, items: Item[]): Campaign | Record<string, never> {
  const id = Number(item.rules['camp']);
  const campaign = {
    id,
    campaignNumber: id,
    isSynthetic: false,
    seal: '/img/department/ofertas.svg',
    seal_value: 'Promoção',
    seal_color: '#B3261E',
  };
  const gift = (gift: Item) => ({
    quantityToReceive: 1,
    detail: {
      image: pictureOf(gift),
      brand: gift.brand,
      name: gift.name,
      measure: gift.measure,
      measure_type: gift.measure_type,
      barcode: gift.barcode,
      sku: gift.sku,
    },
  });
  switch (id) {
    case 9001:
      return {
        ...campaign,
        campaignType: 'BXCORE_TAKE_PRODUCT_EARN_DISCOUNT',
        title: 'Leve 3 e ganhe 10%',
        description: 'Leve 3 unidades e ganhe 10% de desconto.',
        quantityTrigger: 3,
        discountOverall: 10,
      };
    case 9002:
      return {
        ...campaign,
        campaignType: 'BXCORE_BUY_AMOUNT_EARN_DISCOUNT',
        title: 'Compre R$ 50 e ganhe 10%',
        description: 'Compre R$ 50,00 deste produto e ganhe 10% de desconto.',
        amountTrigger: 50,
        discountOverall: '10',
      };
    case 9003:
      return {
        ...campaign,
        campaignType: 'BXCORE_BUY_AMOUNT_RECEIVE_PRODUCT',
        title: 'Compre e ganhe um brinde',
        description: 'A cada R$ 30,00 deste produto você ganha uma água mineral.',
        amountTrigger: 30,
        targetItems: items.filter(({ item }) => item === 42).map(gift),
      };
    case 9004:
      return {
        ...campaign,
        campaignType: 'BXCORE_TAKE_PRODUCT_RECEIVE_PRODUCT',
        title: 'Leve 3 e ganhe mais 1',
        description: 'A cada 3 unidades você ganha mais uma.',
        originItems: [{ trigger: 3 }],
        targetItems: [gift(item)],
      };
    case 9005:
      return {
        ...campaign,
        campaignType: 'PROGRESSIVE_DISCOUNT',
        title: 'Quanto mais, mais barato',
        description: 'De 3 unidades em diante o preço cai.',
        progressiveTriggers: Object.fromEntries(
          Object.entries({ 3: 5, 6: 10, 12: 15 }).map(([quantity, percent]) => [
            quantity,
            cents(currentPrice(item) * (1 - percent / 100)),
          ]),
        ),
      };
    case 9006:
      return {
        ...campaign,
        campaignType: 'BXCORE_TAKE_PRODUCT_EARN_DISCOUNT',
        isSynthetic: true,
        title: 'Kit fechado',
        description: 'Um kit com preço especial.',
      };
    default:
      return {};
  }
}

export type CashbackCampaign = NonNullable<ReturnType<typeof cashbackCampaign>>;

/** The campaign that gives money back for a product, once its order is delivered. */
export function cashbackCampaign(item: Item) {
  const code = item.rules['cash'];
  if (!code) return null;
  const percent = code === 'C12';
  return {
    code,
    ean: item.barcode,
    description: percent ? 'Receba 5% de volta' : 'Leve 2 e receba R$ 2,50 de volta',
    cashback: true,
    qnt_minimum: percent ? 1 : 2,
    cashback_amount_receive: percent ? 5 : 2.5,
    is_percentage: percent,
    value_max_document: percent ? 0 : 4,
    num_supply_days: 2,
    num_credit_days: 30,
  };
}

/** The price of the wholesale branches that holds from a quantity on, until a day. */
export function storedPrice({ item, rules }: Item) {
  if (!rules['stored']) return undefined;
  const [quantity, price, expired] = rules['stored'].split(':');
  return {
    quantity: Number(quantity),
    price: Number(price),
    id_campaign: 5000 + item,
    end_date: day(expired ? -2 : 30),
  };
}

/** No campaign knows visitors, who send zeros, nor Caio. */
export function takesPart(document: string): boolean {
  return !/^0*$/.test(document) && document !== caio;
}

const caio = '10020030240';
const lagoaAzul = '90100204000197';

export type CustomersPrice = NonNullable<ReturnType<typeof customersPrice>>;

/** The price that the holder of a document gets for himself. */
export function customersPrice(item: Item, document: string) {
  if (!item.rules['seg'] || !takesPart(document)) return undefined;
  const cheaper = document === lagoaAzul ? 0.05 : 0;
  const [type, terms] = {
    '4': [4, { factor: 1, from: 1, to: null }] as const,
    '8': [8, { factor: 0.9 * (1 - cheaper), from: 3, to: 10 }] as const,
    '9': [9, { factor: 0.85 * (1 - cheaper), from: 6, to: null }] as const,
    // Every third unit costs 1 real; every second one half.
    '14a': [14, { factor: 1, from: 3, to: 2, benefit: { code: 1, value: 1 } }] as const,
    '14b': [14, { factor: 1, from: 2, to: 5, benefit: { code: 2, value: 50 } }] as const,
  }[item.rules['seg']]!;
  const portion_price = cents(currentPrice(item) * terms.factor);
  const kilogram = Number(item.rules['bulk']?.split(':')[1] ?? 0);
  return {
    data: {
      product_id: item.sku,
      campaing_type: type,
      price: kilogram ? cents(kilogram * terms.factor) : portion_price,
      portion_price,
      min_quantity: terms.from,
      max_quantity: terms.to,
      on_min_quantity: terms.from,
      on_max_quantity: terms.to,
      seal_value: 'Só para você',
      seal_color: '#5B3FA8',
    },
    extras: 'benefit' in terms ? { benefit_type: terms.benefit } : undefined,
    validation: null,
  };
}

export function pictureOf({ item, rules }: Item, crowded = false): string {
  if ('noimg' in rules) return '/img/missing.png';
  return crowded ? `/img/packet/${item}.png` : `/img/product/${item}.svg`;
}
