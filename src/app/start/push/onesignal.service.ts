import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { settings } from '../../../settings/settings';
import { UserService } from '../../account/user.service';
import { PushService } from '../../device/push.service';
import { CampaignUserService } from '../../products/campaign-user.service';
import { offersQuery } from '../../products/offers-query';
import type { Market } from '../../markets/market.model';
import { MarketService } from '../../markets/market.service';
import { storePage } from '../../markets/store-page';
import { VisitService } from '../../markets/visit.service';
import { frontRoute } from '../../markets/wholesale';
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
    private readonly visits: VisitService,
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
      if (typeof data?.metrics === 'string') this.tellOpened(data.metrics);
      if (store) await this.open(data?.type, store, id, () => message === this.opened);
    } catch (reason) {
      logFailure('notification redirect error')(reason);
    }
  }

  private async open(
    type: PushNotificationData['type'],
    store: Market,
    id: string,
    wanted: () => boolean,
  ): Promise<void> {
    if (type === 'CRMOff') return this.openOffers(store, wanted);
    // A message of another kind opens nothing, and so begins no visit.
    if (type !== 'HomeMarket' && type !== 'Product' && type !== 'MarketBanner') return;
    const selection = type === 'MarketBanner' && pathSegment(id);
    const [visit, product] = await Promise.all([
      this.visits.prepare(store),
      type === 'Product' ? waitedFor(this.productService.getProductDetail(id)) : undefined,
    ]);
    if (!wanted()) return;
    this.visits.begin(visit);
    const { market } = visit;
    if (product) {
      this.productListItemService.handOverProduct(product);
      // The address names the product: the next message's is another page.
      const parameters = { selectedCategory: market.category_id, push: 1, product: product.id };
      await this.navController.navigateForward(storePage('product-expand-detail', market.id, parameters));
    } else if (selection) {
      const queryParams = { codFilial: market.external_code };
      await this.navController.navigateForward(`/tabs/market/${market.id}/selection/${selection}`, {
        queryParams,
      });
      this.marketService.setCategoryMarket(market.category_id ?? '');
    } else {
      await this.navController.navigateForward(frontRoute(market.id, market));
    }
  }

  /** A store's offers at its till: nobody enters it for them. */
  private async openOffers(store: Market, wanted: () => boolean): Promise<void> {
    const user = await this.userService.getCurrentUser();
    if (!wanted()) return;
    await this.campaignUserService.setCampaignMarketSelected(store);
    await this.navController.navigateForward('/cliente-vendaro/productlist-crm', {
      queryParams: offersQuery(store, user),
    });
  }

  /** Nobody waits for the sender's statistics. They learn nothing of the customer, and only over a safe line. */
  private tellOpened(address: string): void {
    const ours = isGroupAddress(address) || address.startsWith(`${settings.siteUrl}/`);
    if (!ours && !/^https:\/\//i.test(address)) return;
    const headers = { 'Content-Type': 'application/json; charset=utf-8' };
    this.http.post(address, {}, headers).catch(logFailure('Message statistics'));
  }
}
