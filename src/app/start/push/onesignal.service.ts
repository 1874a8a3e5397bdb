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
import { closeModals } from '../../shell/core/open-modal';
import { pathSegment } from '../../shell/core/path-segment';
import { somethingWentWrong, ToastService } from '../../shell/core/toast.service';
import { waitedFor } from '../../shell/core/waited-for';
import type { PushNotificationData } from './push-notification-data';

/** Connects the app to the push service, and leads from an opened message to its screen. */
@Injectable({ providedIn: 'root' })
export class OnesignalService {
  private openedMessages = 0;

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
    private readonly toast: ToastService,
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
    const message = ++this.openedMessages;
    const isLast = () => message === this.openedMessages;
    const [slug, id] = String(data?.key ?? '').split('/');
    try {
      const store = slug ? await waitedFor(this.marketService.getBySlug(slug)) : null;
      if (typeof data?.metrics === 'string') this.tellOpened(data.metrics);
      if (!store) return;
      if (data?.type === 'HomeMarket') await this.openFront(store, isLast);
      if (data?.type === 'Product') await this.openProduct(store, id, isLast);
      if (data?.type === 'MarketBanner') await this.openSelection(store, id, isLast);
      if (data?.type === 'CRMOff') await this.openOffers(store, isLast);
    } catch (reason) {
      logFailure('notification redirect error')(reason);
      if (isLast()) void this.toast.customToast('errorToast', somethingWentWrong);
    }
  }

  private async openFront(store: Market, isLast: () => boolean): Promise<void> {
    const visit = await this.visits.prepare(store);
    if (!isLast()) return;
    this.visits.begin(visit);
    await this.show(frontRoute(visit.market.id, visit.market));
  }

  private async openProduct(store: Market, id: string, isLast: () => boolean): Promise<void> {
    const [visit, product] = await Promise.all([
      this.visits.prepare(store),
      waitedFor(this.productService.getProductDetail(id)),
    ]);
    if (!isLast()) return;
    this.visits.begin(visit);
    this.productListItemService.handOverProduct(product);
    const { market } = visit;
    // With the product's id in its address, the page of the next message is another one.
    const parameters = { selectedCategory: market.category_id, push: 1, product: product.id };
    await this.show(storePage('product-expand-detail', market.id, parameters));
  }

  /** Some of the store's products, chosen for a campaign. */
  private async openSelection(store: Market, id: string, isLast: () => boolean): Promise<void> {
    const selection = pathSegment(id);
    const visit = await this.visits.prepare(store);
    if (!isLast()) return;
    this.visits.begin(visit);
    const { market } = visit;
    await this.show(`/tabs/market/${market.id}/selection/${selection}`, {
      queryParams: { codFilial: market.external_code },
    });
    this.marketService.setCategoryMarket(market.category_id ?? '');
  }

  /** What the store offers at its till. These prices belong to no visit, so none begins. */
  private async openOffers(store: Market, isLast: () => boolean): Promise<void> {
    const user = await this.userService.getCurrentUser();
    if (!isLast()) return;
    await this.campaignUserService.setCampaignMarketSelected(store);
    await this.show('/cliente-vendaro/productlist-crm', {
      queryParams: offersQuery(store, user),
    });
  }

  /** The page may be on the screen already, under a sheet: then no other page comes that would close the sheet. */
  private async show(...page: Parameters<NavController['navigateForward']>): Promise<void> {
    void closeModals();
    await this.navController.navigateForward(...page);
  }

  /**
   * Reports an opened message to the sender's statistics, for which nobody waits. The report says nothing about the
   * customer. Outside of the group it goes only over a safe line.
   */
  private tellOpened(address: string): void {
    const isOfGroup = isGroupAddress(address) || address.startsWith(`${settings.siteUrl}/`);
    if (!isOfGroup && !/^https:\/\//i.test(address)) return;
    const headers = { 'Content-Type': 'application/json; charset=utf-8' };
    this.http.post(address, {}, headers).catch(logFailure('Message statistics'));
  }
}
