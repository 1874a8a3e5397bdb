import { cents, currentPrice, type Item, sum } from './items.ts';

/** What a salesperson offers as a whole. Each cart line that belongs to it holds its id. */
export type SalesCampaign = DiscountList | Combo;

/** A list whose items cost less once enough of them are in the cart. */
export interface DiscountList {
  campaign_type: 'SALES_FORCE_SUGESTION_LIST';
  id: number;
  name: string;
  items: number[];
  /** How many different items the cart must hold. */
  min_items_quantity: number | null;
  /** What they must cost together without the list. It doesn't count where `min_items_quantity` is set. */
  min_value: number | null;
}

/** Steps that must be reached one after another. Each asks for some different items of its own. */
export interface Combo {
  campaign_type: 'COMBO_FAMILY';
  id: number;
  name: string;
  items: number[];
  /** `different` is how many of the step's items are asked for, `percent` the discount on all items from then on. */
  steps: { name: string; percent: number; different: number; items: number[] }[];
}

/** A cart line that belongs to the campaign. */
export interface Chosen {
  item: Item;
  quantity: number;
  /** What one unit costs without the campaign, with the ICMS that the buyer pays on it. */
  price: number;
}

export const discountLists = [
  list(701, 'Básicos da despensa', [1, 4, 7, 34, 37, 42], { min_items_quantity: 3 }),
  list(702, 'Bebidas para o balcão', [47, 50, 51, 53, 54, 55], { min_value: 200 }),
  list(703, 'Casa limpa', [92, 95, 98, 102, 103, 104], {}),
];

export const combos = [
  combo(710, 'Combo mercadinho', [
    { name: 'Despensa', percent: 5, different: 1, items: [1, 4, 5] },
    { name: 'Bebidas', percent: 10, different: 2, items: [42, 45, 53] },
    { name: 'Limpeza', percent: 15, different: 1, items: [95, 102, 104] },
  ]),
];

export function salesCampaign(id?: number): SalesCampaign | undefined {
  return [...discountLists, ...combos].find((campaign) => campaign.id === id);
}

/** A list takes 10 % off, but leaves an item that is on offer at its low price. */
export function listPrice(item: Item): number {
  return currentPrice(item) === item.price ? cents(item.price * 0.9) : currentPrice(item);
}

export function meetsMinimum({ min_items_quantity, min_value }: DiscountList, chosen: Chosen[]): boolean {
  const different = new Set(chosen.map(({ item }) => item.item)).size;
  if (min_items_quantity !== null) return different >= min_items_quantity;
  return sum(chosen, ({ price, quantity }) => quantity * price) >= (min_value ?? 0);
}

/** The discount of the highest step that is reached. A step counts only when all before it are reached. */
export function comboPercent({ steps }: Combo, chosen: Chosen[]): number {
  let reached = 0;
  for (const { percent, different, items } of steps) {
    const chosenHere = items.filter((number) => chosen.some(({ item }) => item.item === number));
    if (chosenHere.length < different) break;
    reached = percent;
  }
  return reached;
}

function list(id: number, name: string, items: number[], minimum: Partial<DiscountList>): DiscountList {
  return {
    campaign_type: 'SALES_FORCE_SUGESTION_LIST',
    id,
    name,
    items,
    min_items_quantity: null,
    min_value: null,
    ...minimum,
  };
}

function combo(id: number, name: string, steps: Combo['steps']): Combo {
  return { campaign_type: 'COMBO_FAMILY', id, name, items: steps.flatMap(({ items }) => items), steps };
}
