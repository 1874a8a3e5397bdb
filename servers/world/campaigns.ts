import { day } from './dates.ts';
import { cents, currentPrice, type Item, pictureOf } from './items.ts';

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
  /** The product is a closed combo, for which no rule runs, neither here nor in the app. */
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
  /** The price of one unit, by the quantity from which it holds. */
  progressiveTriggers?: Record<string, number>;
}

/** The most that a campaign gives to one line: in reais, and in groups of units. */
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
  const priceLess = (percent: number) => cents(currentPrice(item) * (1 - percent / 100));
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
        targetItems: items.filter(({ item }) => item === 42).map(giftOf),
      };
    case 9004:
      return {
        ...campaign,
        campaignType: 'BXCORE_TAKE_PRODUCT_RECEIVE_PRODUCT',
        title: 'Leve 3, pague 2',
        description: 'A cada 3 unidades, uma sai de graça.',
        originItems: [{ trigger: 3 }],
        targetItems: [giftOf(item)],
      };
    case 9005:
      return {
        ...campaign,
        campaignType: 'PROGRESSIVE_DISCOUNT',
        title: 'Quanto mais, mais barato',
        description: 'De 3 unidades em diante o preço cai.',
        progressiveTriggers: { 3: priceLess(5), 6: priceLess(10), 12: priceLess(15) },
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

function giftOf(item: Item) {
  const { brand, name, measure, measure_type, barcode, sku } = item;
  const image = pictureOf(item);
  return { quantityToReceive: 1, detail: { image, brand, name, measure, measure_type, barcode, sku } };
}

export type CashbackCampaign = NonNullable<ReturnType<typeof cashbackCampaign>>;

/** The campaign that gives money back for a product, once its order is delivered. */
export function cashbackCampaign(item: Item) {
  const code = item.rules['cash'];
  if (!code) return null;
  const isPercentage = code === 'C12';
  return {
    code,
    ean: item.barcode,
    description: isPercentage ? 'Receba 5% de volta' : 'Leve 2 e receba R$ 2,50 de volta',
    cashback: true,
    qnt_minimum: isPercentage ? 1 : 2,
    cashback_amount_receive: isPercentage ? 5 : 2.5,
    is_percentage: isPercentage,
    value_max_document: isPercentage ? 0 : 4,
    num_supply_days: 2,
    num_credit_days: 30,
  };
}

/** A price of the wholesale branches. It holds from a quantity on, until a day. */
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
