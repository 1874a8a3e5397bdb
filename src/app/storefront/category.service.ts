import { Injectable, signal } from '@angular/core';
import { settings } from '../../settings/settings';
import { UserService } from '../account/user.service';
import type { MarketId } from '../markets/market.model';
import { MarketService } from '../markets/market.service';
import type {
  BrowsingSelection,
  BuyAgainDepartment,
  Category,
  Department,
  DepartmentSection,
} from '../products/category.model';
import { productWalletsOf } from '../products/product-wallets-of';
import { HttpService } from '../shell/core/http.service';
import { pathSegment } from '../shell/core/path-segment';
import { innerRecordsOf, recordOf, recordsOf } from '../shell/core/records-of';
import type { Fields } from '../shell/core/settled';

const wholeStore: BrowsingSelection = {
  selectedDepartment: null,
  selectedSection: null,
  selectedCategory: null,
};

const named: Fields<{ name: string }> = { texts: ['name'] };
const departmentFields: Fields<Department> = { texts: ['name', 'logo', 'banner'], numbers: ['count'] };

/** Reads a store's departments, and knows which one the customer is in. */
@Injectable({ providedIn: 'root' })
export class CategoryService {
  private readonly browsing = signal(wholeStore);
  readonly selection = this.browsing.asReadonly();

  constructor(
    private readonly http: HttpService,
    private readonly userService: UserService,
    private readonly marketService: MarketService,
  ) {}

  /** In place of the whole selection: the levels that are not given become null. */
  select(chosen: Partial<BrowsingSelection>): void {
    this.browsing.set({ ...wholeStore, ...chosen });
  }

  clearSelection(): void {
    this.browsing.set(wholeStore);
  }

  /** The departments of a store; for a store that shows others' products, those of the others. */
  async get(
    marketId: MarketId,
    withProductMarkets = false,
    productMarkets: readonly MarketId[] = [],
  ): Promise<Category> {
    const wallets = await this.productWallets();
    const otherMarkets = withProductMarkets ? productMarkets : [];
    const query = [
      ...wallets.map((wallet) => `product_wallets[]=${encodeURIComponent(wallet)}`),
      ...otherMarkets.map((id) => `product_markets[]=${encodeURIComponent(id)}`),
    ].join('&');
    const url = `${settings.apiUrl}/api/products/departments/${pathSegment(marketId)}/?${query}`;
    const tree = recordOf<Category>(await this.http.get(url), { flags: ['use_section_as_department'] });
    const departments = recordsOf<Department>(tree.departaments, 'id', 'name', departmentFields);
    return { ...tree, departaments: departments.map(withSections) };
  }

  /** Each entry is a department like the store's own, without sections. */
  async getDepartamentBuyAgain(
    clientDocument: string,
    marketId: MarketId,
  ): Promise<{ home_layout: BuyAgainDepartment[] }> {
    const body = { market: marketId, client_id: clientDocument };
    const answer = await this.http.ask(`${settings.apiUrl}/api/home-market/buy-again`, body);
    const { home_layout } = recordOf<{ home_layout: unknown }>(answer);
    const entries = recordsOf<BuyAgainDepartment>(home_layout, 'id', 'name', departmentFields);
    return {
      home_layout: entries.map((entry) => ({
        ...entry,
        banner: null,
        count: null,
        sections: [],
        products: Array.isArray(entry.products) ? entry.products : [],
      })),
    };
  }

  /** Some stores show a seller only the products that he may sell. */
  private async productWallets(): Promise<string[]> {
    if (!this.marketService.currentMarket?.has_product_wallet) return [];
    return productWalletsOf(await this.userService.getCurrentUser());
  }
}

function withSections(department: Department): Department {
  const sections = innerRecordsOf<DepartmentSection>(department.sections, 'id', 'name', named);
  return { ...department, sections: sections.map(withCategories) };
}

function withCategories(section: DepartmentSection): DepartmentSection {
  return { ...section, categories: innerRecordsOf(section.categories, 'id', 'name', named) };
}
