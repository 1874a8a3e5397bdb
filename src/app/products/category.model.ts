/** The shelves of a store. */
export interface Category {
  /** The store shows its sections in place of its departments. */
  use_section_as_department: boolean;
  departaments: Department[];
}

export interface Department {
  /** "ofertas" and "cashback" stand for products from all departments. */
  id: number | string;
  name: string;
  logo: string | null;
  banner: string | null;
  /** Number of products. */
  count: number | null;
  sections: DepartmentSection[];
}

export interface DepartmentSection {
  id: number | string;
  name: string;
  categories: DepartmentCategory[];
}

interface DepartmentCategory {
  id: number;
  name: string;
  count: number;
}

/** What a customer bought in a store before, as a department. */
export interface BuyAgainDepartment extends Department {
  code: 'BUY-AGAIN';
  /** Their `sku`s. */
  products: string[];
}

/** Where among a store's shelves the customer is; all null for the whole store. */
export interface BrowsingSelection {
  selectedDepartment: Department | BuyAgainDepartment | null;
  selectedSection: DepartmentSection | null;
  selectedCategory: DepartmentCategory | null;
}
