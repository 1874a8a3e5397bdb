/**
 * A brand may list its suppliers, and a supplier its brands.
 */
export interface Brand {
  id: number;
  name: string;
  image: string;
  suppliers?: Supplier[];
}

export interface Supplier {
  id: number;
  name: string;
  image: string;
  brands?: Brand[];
}
