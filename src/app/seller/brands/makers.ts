/*
 * Holds the shared rules for brands and industries: reading a page of either, grouping them,
 * shortening their names and parsing one from text. Both kinds travel as Maker, and chosenMaker
 * wraps one under the key that the detail dialog expects.
 */
import type { SellerCustomer } from '../../account/user.model';
import { recordsOf, storedRecordOf } from '../../shell/core/records-of';
import type { Fields } from '../../shell/core/settled';
import type { Brand, Supplier } from '../brand.model';
import type { SalesCatalogueService } from '../sales-catalogue.service';

/** A brand, or an industry: the manufacturer that owns several brands. */
export type Maker = Brand | Supplier;

export const makerKinds = ['Marcas', 'Indústrias'] as const;
export type MakerKind = (typeof makerKinds)[number];

/** One of the two is given. */
export interface ChosenMaker {
  brand?: Brand;
  suppliers?: Supplier;
}

interface MakerGroup {
  key: string;
  value: Maker[];
}

export const makerFields: Fields<Maker> = { texts: ['name', 'image'] };

export const longestName = 20;

/**
 * The kind alone decides the key, because the two types are not told apart by their data.
 */
export function chosenMaker(kind: MakerKind, maker: Maker): ChosenMaker {
  return kind === 'Marcas' ? { brand: maker } : { suppliers: maker };
}

/** Pages count from 1. */
export async function readMakers(
  catalogue: SalesCatalogueService,
  customer: SellerCustomer,
  kind: MakerKind,
  page = 1,
): Promise<Maker[]> {
  // The page is the third argument for brands but the fourth for suppliers, where null in the id's
  // place asks for the list.
  const answer = await (kind === 'Marcas'
    ? catalogue.getBrands(customer, customer.state, page)
    : catalogue.getSuppliers(customer, customer.state, null, page));
  return recordsOf<Maker>('results' in answer && answer.results, 'id', 'name', makerFields);
}

/** By initial, in the server's order. */
export function categorizeBrands(makers: Maker[]): MakerGroup[] {
  const initialOf = ({ name }: Maker) => name.charAt(0).toUpperCase();
  // A Set keeps the order of first appearance: 'nobre', '100 Grãos', 'Nutrivita' give the keys N
  // and 1, and N collects both of its names although they are not adjacent.
  return [...new Set(makers.map(initialOf))].map((key) => ({
    key,
    value: makers.filter((maker) => initialOf(maker) === key),
  }));
}

export function shortName(name: string): string {
  // A name of exactly 20 characters stays whole; one of 21 loses its last character and gains
  // three dots.
  return name.length > longestName ? `${name.slice(0, longestName)}...` : name;
}

export function capitalizeFirstLetter(name: string): string {
  return name.charAt(0).toUpperCase() + name.slice(1).toLowerCase();
}

/** The brand that an address holds as text; undefined where the text is something else. */
export function brandOf(text?: string | null): Brand | undefined {
  // JSON.parse throws on malformed text, and the catch turns that into undefined like any other
  // unusable input.
  try {
    return storedRecordOf<Brand>(JSON.parse(text ?? ''), 'id', makerFields) ?? undefined;
  } catch {
    return undefined;
  }
}
