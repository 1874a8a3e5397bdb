import type { CartItem } from '../cart.model';

type Campaign = NonNullable<CartItem['campaign']>;

/** A line, or the heading of the lines after it. */
interface CartRow {
  key: string | number;
  line?: CartItem;
  brand?: string;
  campaign?: Campaign;
}

export function plainRows(lines: CartItem[]): CartRow[] {
  return lines.map((line) => ({ key: line.id, line }));
}

/** By brand; then each list or combo of a salesperson, by brand too. Groups stand in the order of their first lines. */
export function groupedRows(lines: CartItem[]): CartRow[] {
  const offered = lines.filter(offerOf);
  return [
    ...byBrand(lines.filter((line) => !offerOf(line))),
    ...groupsOf(offered, (line) => String(line.campaign?.id)).flatMap(([id, group]) => {
      const campaign = offerOf(group[0]);
      return [...(campaign?.image ? [{ key: `campaign ${id}`, campaign }] : []), ...byBrand(group, id)];
    }),
  ];
}

function byBrand(lines: CartItem[], within = ''): CartRow[] {
  return groupsOf(lines, ({ product }) => (product.brand || 'Outros').toUpperCase()).flatMap(
    ([brand, group]) => [{ key: `${within}/${brand}`, brand }, ...plainRows(group)],
  );
}

function offerOf({ campaign }: CartItem): Campaign | undefined {
  const isOffer =
    !!campaign?.id && ['SALES_FORCE_SUGESTION_LIST', 'COMBO_FAMILY'].includes(campaign.campaign_type);
  return isOffer ? campaign : undefined;
}

function groupsOf(lines: CartItem[], keyOf: (line: CartItem) => string): [string, CartItem[]][] {
  return [...new Set(lines.map(keyOf))].map((key) => [key, lines.filter((line) => keyOf(line) === key)]);
}
