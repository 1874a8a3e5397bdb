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

/** Ordinary lines by brand, then lists and combos, by brand too. Groups stand in the order of their first lines. */
export function groupedRows(lines: CartItem[]): CartRow[] {
  const rows = byBrand(lines.filter((line) => !offerOf(line)));
  const offered = lines.filter((line) => !!offerOf(line));
  for (const [id, group] of groupsOf(offered, (line) => String(line.campaign?.id))) {
    const campaign = offerOf(group[0]);
    if (campaign?.image) rows.push({ key: `campaign ${id}`, campaign });
    rows.push(...byBrand(group, id));
  }
  return rows;
}

function byBrand(lines: CartItem[], within = ''): CartRow[] {
  const brands = groupsOf(lines, ({ product }) => (product.brand || 'Outros').toUpperCase());
  return [...brands].flatMap(([brand, group]) => [{ key: `${within}/${brand}`, brand }, ...plainRows(group)]);
}

/** The salesperson's list or combo from which the line was bought. */
function offerOf({ campaign }: CartItem): Campaign | undefined {
  if (!campaign?.id) return undefined;
  return ['SALES_FORCE_SUGESTION_LIST', 'COMBO_FAMILY'].includes(campaign.campaign_type)
    ? campaign
    : undefined;
}

function groupsOf(lines: CartItem[], keyOf: (line: CartItem) => string): Map<string, CartItem[]> {
  const groups = new Map<string, CartItem[]>();
  for (const line of lines) {
    const key = keyOf(line);
    groups.set(key, [...(groups.get(key) ?? []), line]);
  }
  return groups;
}
