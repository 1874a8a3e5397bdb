import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { settings } from '../../../settings/settings';
import { UserService } from '../../account/user.service';
import { PushService } from '../../device/push.service';
import { CampaignUserService } from '../../products/campaign-user.service';
import { offersQuery } from '../../products/offers-query';
import type { Market } from '../../markets/market.model';
import { MarketService } from '../../markets/market.service';
import { ProductListItemService } from '../../products/product-list-item.service';
import { ProductService } from '../../products/product.service';
import { isGroupAddress } from '../../shell/core/group-address';
import { HttpService } from '../../shell/core/http.service';
import { logFailure } from '../../shell/core/log-failure';
import { pathSegment } from '../../shell/core/path-segment';
import { waitedFor } from '../../shell/core/waited-for';
import type { PushNotificationData } from './push-notification-data';

/** Connects the app to the push service, and leads from an opened message to its screen. */
@Injectable({ providedIn: 'root' })
export class OnesignalService {
  private opened = 0;

  constructor(
    private readonly push: PushService,
    private readonly http: HttpService,
    private readonly navController: NavController,
    private readonly userService: UserService,
    private readonly marketService: MarketService,
    private readonly productService: ProductService,
    private readonly productListItemService: ProductListItemService,
    private readonly campaignUserService: CampaignUserService,
  ) {}

  async init(): Promise<void> {
    await this.push.init(settings.pushAppId);
    await this.push.handleOpened((data) => void this.notificationRedirect(data as PushNotificationData));
    // On a first launch the id comes some time after the start.
    await this.push.handleNewId(() => {
      this.userService.registerNotificationId().catch(logFailure('Push registration'));
    });
    // The answer makes no difference here, and may take the customer long.
    void this.push.promptPermission();
  }

  promptLocation(): void {
    void this.push.promptLocation();
  }

  /** Opens the screen of a message, unless the customer opens another message meanwhile. */
  async notificationRedirect(data?: PushNotificationData): Promise<void> {
    const message = ++this.opened;
    const [slug, id] = String(data?.key ?? '').split('/');
    try {
      const store = slug ? await waitedFor(this.marketService.getBySlug(slug)) : null;
      const market = store && (await this.marketService.withOpenSale(store));
      if (typeof data?.metrics === 'string') this.tellOpened(data.metrics);
      if (message !== this.opened) return;
      if (market) {
        this.marketService.setMarket(market);
        await this.open(data?.type, market, id, () => message === this.opened);
      }
    } catch (reason) {
      logFailure('notification redirect error')(reason);
    }
  }

  private async open(
    type: PushNotificationData['type'],
    market: Market,
    id: string,
    wanted: () => boolean,
  ): Promise<void> {
    switch (type) {
      case 'HomeMarket':
        await this.navController.navigateForward(['/tabs/market/market-detail', market.id]);
        return;
      case 'Product': {
        const product = await waitedFor(this.productService.getProductDetail(id));
        if (!wanted()) return;
        this.productListItemService.handOverProduct(product);
        await this.navController.navigateForward([
          '/tabs/market/product/product-expand-detail',
          { selectedCategory: market.category_id, push: 1 },
        ]);
        return;
      }
      case 'MarketBanner': {
        const address = `/tabs/market/${market.id}/selection/${pathSegment(id)}`;
        await this.navController.navigateForward(address, {
          queryParams: { codFilial: market.external_code },
        });
        this.marketService.setCategoryMarket(market.category_id ?? '');
        return;
      }
      case 'CRMOff': {
        const user = await this.userService.getCurrentUser();
        await this.campaignUserService.setCampaignMarketSelected(market);
        if (!wanted()) return;
        await this.navController.navigateForward('/cliente-vendaro/productlist-crm', {
          queryParams: offersQuery(market, user),
        });
      }
    }
  }

  /** Nobody waits for the sender's statistics. They learn nothing of the customer, and only over a safe line. */
  private tellOpened(address: string): void {
    const ours = isGroupAddress(address) || address.startsWith(`${settings.siteUrl}/`);
    if (!ours && !/^https:\/\//i.test(address)) return;
    const headers = { 'Content-Type': 'application/json; charset=utf-8' };
    this.http.post(address, {}, headers).catch(logFailure('Message statistics'));
  }
}
