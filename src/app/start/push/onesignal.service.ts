import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { documentDigits, documentOf } from '../../account/document-of';
import { UserService } from '../../account/user.service';
import { PushService } from '../../device/push.service';
import { CampaignUserService } from '../../loyalty/campaign-user.service';
import type { Market } from '../../markets/market.model';
import { MarketService } from '../../markets/market.service';
import { ProductListItemService } from '../../products/product-list-item.service';
import { ProductService } from '../../products/product.service';
import { settings } from '../../../settings/settings';
import { HttpService } from '../../shell/core/http.service';
import { logFailure } from '../../shell/core/log-failure';
import { TabBarService } from '../../shell/core/tab-bar.service';
import type { PushNotificationData } from './push-notification-data';

/** Connects the app to the push service, and leads from an opened message to its screen. */
@Injectable({ providedIn: 'root' })
export class OnesignalService {
  private opened = 0;
  private hidTabBar = false;

  constructor(
    private readonly push: PushService,
    private readonly http: HttpService,
    private readonly tabBar: TabBarService,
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
    this.hideTabBar();
    let leads = false;
    try {
      const market = slug ? await this.marketService.getBySlug(slug) : null;
      if (data?.metrics) this.tellOpened(data.metrics);
      if (message !== this.opened) return;
      if (market) {
        this.marketService.setMarket(market);
        leads = await this.open(data?.type, market, id, () => message === this.opened);
      }
    } catch (reason) {
      logFailure('notification redirect error')(reason);
    }
    if (message === this.opened) this.settleTabBar(leads);
  }

  private async open(
    type: PushNotificationData['type'],
    market: Market,
    id: string,
    wanted: () => boolean,
  ): Promise<boolean> {
    switch (type) {
      case 'HomeMarket':
        return this.navController.navigateForward(['/tabs/market/market-detail', market.id]);
      case 'Product': {
        const product = await this.productService.getProductDetail(id);
        if (!wanted()) return false;
        this.productListItemService.selectedProduct = { ...product, id: product.objectID ?? product.id };
        return this.navController.navigateForward([
          '/tabs/market/product/product-expand-detail',
          { selectedCategory: market.category_id, push: 1 },
        ]);
      }
      case 'MarketBanner': {
        const leads = await this.navController.navigateForward(['/tabs/market', market.id, 'selection', id], {
          queryParams: { codFilial: market.external_code },
        });
        this.marketService.setCategoryMarket(market.category_id ?? '');
        return leads;
      }
      case 'CRMOff': {
        const user = await this.userService.getCurrentUser();
        await this.campaignUserService.setCampaignMarketSelected(market);
        if (!wanted()) return false;
        return this.navController.navigateForward('/cliente-vendaro/productlist-crm', {
          queryParams: {
            external_code: market.external_code,
            document: documentDigits(documentOf(user)),
            typeUser: user?.company?.cnpj ? 'CNPJ' : 'CPF',
          },
        });
      }
      default:
        return false;
    }
  }

  /** Nobody waits for the sender's statistics, and they learn nothing of the customer. */
  private tellOpened(address: string): void {
    const headers = { 'Content-Type': 'application/json; charset=utf-8' };
    this.http.post(address, {}, headers).catch(logFailure('Message statistics'));
  }

  private hideTabBar(): void {
    if (!this.tabBar.visible()) return;
    this.tabBar.hide();
    this.hidTabBar = true;
  }

  /** A page that opened decides about the tab bar itself; without one the customer gets it back. */
  private settleTabBar(leads: boolean): void {
    if (this.hidTabBar && !leads) this.tabBar.show();
    this.hidTabBar = false;
  }
}
