import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { UserService } from '../account/user.service';
import type { MarketId } from '../markets/market.model';
import { MarketService } from '../markets/market.service';
import { HttpService } from '../shell/core/http.service';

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

export interface DepartmentCategory {
  id: number;
  name: string;
  count: number;
}

/** What a customer bought in a store before, as a department. */
export interface BuyAgainDepartment {
  id: number | string;
  code: string;
  logo: string;
  name: string;
  /** Their `sku`s. */
  products: string[];
}

/** Reads a store's departments, and knows which one the customer is in. */
@Injectable({ providedIn: 'root' })
export class CategoryService {
  selectedDepartment: Department | null = null;
  selectedSection: DepartmentSection | null = null;
  selectedCategory: DepartmentCategory | null = null;
  /** Whether the departments read last are sections. */
  useSection = false;

  constructor(
    private readonly http: HttpService,
    private readonly userService: UserService,
    private readonly marketService: MarketService,
  ) {}

  /** The departments of a store; for a store that shows others' products, those of the others. */
  async get(
    marketId: MarketId,
    withProductMarkets = false,
    productMarkets: readonly MarketId[] = [],
  ): Promise<Category> {
    const query = [
      ...(await this.productWallets()).map((wallet) => `product_wallets[]=${wallet}`),
      ...(withProductMarkets ? productMarkets.map((id) => `product_markets[]=${id}`) : []),
    ].join('&');
    return this.http.get(`${settings.apiUrl}/api/products/departments/${marketId}/?${query}`);
  }

  getDepartamentBuyAgain(
    clientDocument: string,
    marketId: MarketId,
  ): Promise<{ home_layout: BuyAgainDepartment[] }> {
    return this.http.post(`${settings.apiUrl}/api/home-market/buy-again`, {
      market: marketId,
      client_id: clientDocument,
    });
  }

  /** Some stores show a seller only the products that he may sell. */
  private async productWallets(): Promise<string[]> {
    if (!this.marketService.currentMarket?.has_product_wallet) return [];
    const user = await this.userService.getCurrentUser();
    const profile = user?.external_sale_profile;
    if (!profile?.is_seller && !user?.c2c_seller) return [];
    return (profile?.product_wallets ?? []).map((wallet) => wallet.external_id);
  }
}
