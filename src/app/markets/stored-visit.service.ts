import { Injectable } from '@angular/core';
import { UserService } from '../account/user.service';
import { PageStoreService } from '../device/page-store.service';
import { CampaignPricesService } from './campaign-prices.service';
import { MarketService } from './market.service';
import type { Visit } from './visit.model';

/** What a salesperson answered in the last visit before the app was closed. */
export interface StoredAnswers extends Pick<Visit, 'customer' | 'singleSale'> {
  /** The store of that visit, where it is known. */
  storeId: string | null;
}

/**
 * Keeps the current visit in the phone's stores, for the next launch of the app. That reads only the answers back: the
 * credit and the campaign prices are asked for anew.
 */
@Injectable({ providedIn: 'root' })
export class StoredVisitService {
  constructor(
    private readonly pageStore: PageStoreService,
    private readonly userService: UserService,
    private readonly marketService: MarketService,
    private readonly campaignPrices: CampaignPricesService,
  ) {}

  async read(): Promise<StoredAnswers> {
    const storeId = this.pageStore.get('settledMarket');
    const [customer, singleSale] = await Promise.all([
      this.userService.getCustomerStorage(),
      this.marketService.getStorageVendaAvulsa(),
    ]);
    return { storeId, customer, singleSale: !!singleSale };
  }

  keep({ market, customer, singleSale, credit, campaignProducts }: Visit): void {
    this.pageStore.set('settledMarket', String(market.id));
    if (customer) this.userService.setCustomerStorage(customer);
    else this.userService.removeCustomerStorage();
    if (credit) this.userService.setBalanceStorage(credit);
    else this.userService.removeBalanceStorage();
    if (singleSale) void this.marketService.setStorageVendaAvulsa();
    else void this.marketService.removeStorageVendaAvulsa();
    if (campaignProducts) void this.campaignPrices.setStorageCampaignProducts(campaignProducts);
    else void this.campaignPrices.removeStorageCampaignProducts();
  }

  forget(): void {
    this.pageStore.remove('settledMarket');
    this.userService.removeCustomerStorage();
    this.userService.removeBalanceStorage();
    void this.marketService.removeStorageVendaAvulsa();
    void this.campaignPrices.removeStorageCampaignProducts();
  }
}
