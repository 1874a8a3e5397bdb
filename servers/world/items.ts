import { readFileSync } from 'node:fs';
import { join } from 'node:path';

/** A line of products.csv: something that many stores sell, at the same price. */
export interface Item {
  item: number;
  sku: string;
  barcode: string;
  name: string;
  brand_id: number;
  brand: string;
  supplier_id: number;
  department: number;
  section: number;
  category: number;
  measure: number;
  measure_type: string;
  price: number;
  low_price: number | null;
  stock: number;
  /** Letters of the kinds of store that sell it. */
  stores: string;
  /** The one store that sells it, whatever the letters say. */
  only_in?: number;
  /** What is special about it, such as a campaign and a limit: {"camp": "9001", "limit": "24"}. */
  rules: Record<string, string>;
}

export function demoItems(): Item[] {
  return structuredClone(items);
}

/** What one unit or portion costs today. */
export function currentPrice({ price, low_price, rules }: Item): number {
  return low_price !== null && !('nolow' in rules) ? low_price : price;
}

/** In a crowded world a product has a bitmap, as in a real shop: an SVG takes the browser longer to draw. */
export function pictureOf({ item, rules }: Item, crowded = false): string {
  if ('noimg' in rules) return '/img/missing.png';
  return crowded ? `/img/packet/${item}.png` : `/img/product/${item}.svg`;
}

/** Rounded to whole cents, halves up. */
export function cents(amount: number): number {
  return Math.round(Number((amount * 100).toFixed(4))) / 100;
}

export function sum<T>(list: T[], amountOf: (entry: T) => number): number {
  return cents(list.reduce((total, entry) => total + amountOf(entry), 0));
}

const items = readItems();

function readItems(): Item[] {
  const [head, ...lines] = readFileSync(join(import.meta.dirname, 'products.csv'), 'utf8')
    .trim()
    .split('\n');
  const columns = head.split(',');
  return lines.map((line) => {
    const entries = line.split(',').map((text, index) => [columns[index], valueOf(columns[index], text)]);
    return Object.fromEntries(entries) as Item;
  });
}

function valueOf(column: string, text: string) {
  if (column === 'rules') return rulesOf(text);
  if (column === 'low_price' && text === '') return null;
  return ['sku', 'barcode', 'name', 'brand', 'measure_type', 'stores'].includes(column) ? text : Number(text);
}

/** "limit=24;nolow" becomes {"limit": "24", "nolow": ""}. */
function rulesOf(text: string): Record<string, string> {
  if (text === '') return {};
  return Object.fromEntries(
    text.split(';').map((rule) => {
      const [name, value = ''] = rule.split('=');
      return [name, value];
    }),
  );
}
