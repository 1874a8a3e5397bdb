import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import type { User } from '../account/user.model';
import { StorageService } from '../device/storage.service';
import type { MarketId } from '../markets/market.model';
import { HttpService } from '../shell/core/http.service';
import { pathSegment } from '../shell/core/path-segment';
import { recordOf } from '../shell/core/records-of';
import type { Brand, Supplier } from './brand.model';
import type { DiscountListDetail } from './discount.model';

type CentreCustomer = { distributions_center?: number[] | null } | null | undefined;

/** The brands, suppliers and discount lists that a salesperson may offer to a customer. */
@Injectable({ providedIn: 'root' })
export class SalesCatalogueService {
  constructor(
    private readonly http: HttpService,
    private readonly storage: StorageService,
  ) {}

  /** One page of the brands that a salesperson may sell; past the last page the server refuses. */
  async getBrands(customer: CentreCustomer, priceTable: string, page: number): Promise<{ results: Brand[] }> {
    const query = await this.salesQuery(customer, priceTable);
    return recordOf(await this.http.get(`${settings.apiUrl}/api/products/brands/?${query}${pageOf(page)}`));
  }

  /** One page of suppliers, or the supplier with the given id. */
  async getSuppliers(
    customer: CentreCustomer,
    priceTable = '',
    supplierId?: number | string | null,
    page = 1,
  ): Promise<{ results: Supplier[] } | Supplier> {
    const query = await this.salesQuery(customer, priceTable);
    const supplier = supplierId ? `${pathSegment(supplierId)}/` : '';
    return recordOf(
      await this.http.get(`${settings.apiUrl}/api/products/suppliers/${supplier}?${query}${pageOf(page)}`),
    );
  }

  async getDetailBrand(
    customer: CentreCustomer,
    priceTable: string,
    brandId: number | string,
  ): Promise<Brand> {
    const query = await this.salesQuery(customer, priceTable);
    return recordOf(
      await this.http.get(`${settings.apiUrl}/api/products/brands/${pathSegment(brandId)}/?${query}`),
    );
  }

  async getDetailProgressiveDiscount(
    marketId: MarketId,
    customer: CentreCustomer,
    priceTable: string,
    listId: number | string,
    document: string,
  ): Promise<DiscountListDetail> {
    const query = await this.salesQuery(customer, priceTable);
    const list = `${settings.apiUrl}/api/products/market/${pathSegment(marketId)}/campaigns/combos/${pathSegment(listId)}/`;
    return recordOf(await this.http.get(`${list}?${query}&document=${encodeURIComponent(document)}`));
  }

  /** Limits a read to the salesperson's product wallets and to the centres that serve the customer. */
  private async salesQuery(customer: CentreCustomer, priceTable: string): Promise<string> {
    const user = await this.storage.get<User>('user');
    const wallets = user?.external_sale_profile?.product_wallets ?? [];
    const centres = customer?.distributions_center ?? [];
    const limits = [
      ...wallets.map((wallet) => `product_wallets[]=${wallet.external_id}`),
      ...centres.map((id) => `market_ids[]=${id}`),
    ];
    return `${limits.join('&')}&price_table=${priceTable}`;
  }
}

function pageOf(page: number): string {
  return page > 1 ? `&page=${page}` : '';
}
