import { Component, computed, ElementRef, input, type OnInit, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { arrowDownOutline } from 'ionicons/icons';
import type { User } from '../../account/user.model';
import { UserService } from '../../account/user.service';
import { FileService } from '../../device/file.service';
import { streetLine } from '../../location/address-lines';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { SupportChatService } from '../../shell/core/support-chat.service';
import { ToastService } from '../../shell/core/toast.service';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { PullDirective } from '../../shell/widgets/pull.directive';
import { OrderPictureComponent } from '../order-picture.component';
import { orderNews } from '../order-news';
import { hasPassed, identityOf } from '../order-rules';
import { type Order, type OrderCustomer, orderStatus } from '../order.model';
import { OrderService } from '../order.service';
import { RepurchaseService } from '../repurchase.service';
import { type HandOver, handOverOf } from './hand-over';
import { OrderValuesComponent } from './order-values/order-values.component';
import { StepsProgressComponent } from './steps-progress/steps-progress.component';

addIcons({ arrowDownOutline });

/** One order: how far it has come, what it holds and cost, and what the customer can still do with it. */
@Component({
  selector: 'app-order-detail',
  imports: [
    ButtonComponent,
    ButtonEmptyComponent,
    HeaderComponent,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    PullDirective,
    IonSkeletonText,
    LoadFailedComponent,
    OrderPictureComponent,
    OrderValuesComponent,
    StepsProgressComponent,
  ],
  templateUrl: './order-detail.page.html',
  styleUrl: './order-detail.page.scss',
})
export class OrderDetailPage implements OnInit {
  /** From the address. */
  readonly id = input.required<string>();

  protected readonly order = signal<Order | undefined>(undefined);
  /** The last read failed. What an earlier one brought stays. */
  protected readonly failed = signal(false);
  protected readonly currentUser = signal<User | null>(null);
  protected readonly handOver = computed(() => handOverOf(this.order()));
  protected readonly wasDelivered = computed(() => {
    const order = this.order();
    return !!order && hasPassed(order, orderStatus.delivered);
  });
  protected readonly lastItems = computed(() => this.order()?.items.slice(-3).reverse());
  protected readonly streetLine = streetLine;

  private readonly acting = oneAtATime();
  private newestRead?: Promise<Order>;

  constructor(
    private readonly orderService: OrderService,
    private readonly repurchaseService: RepurchaseService,
    private readonly userService: UserService,
    private readonly supportChat: SupportChatService,
    private readonly files: FileService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly router: Router,
    host: ElementRef<HTMLElement>,
  ) {
    orderNews(host, orderService)
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.loadOrder());
  }

  ngOnInit(): void {
    this.readSalesProfile().catch(logFailure('Sale profile'));
  }

  protected async doRefresh(refresher: IonRefresher): Promise<void> {
    await this.loadOrder();
    await refresher.complete();
  }

  protected async loadOrder(): Promise<void> {
    const read = waitedFor(this.orderService.getOrderDetail(this.id()));
    this.newestRead = read;
    this.failed.set(false);
    const fresh = await read.catch(logFailure('Erro ao carregar pedido'));
    if (read !== this.newestRead) return;
    if (!fresh) return this.failed.set(true);
    this.order.set(fresh);
    void this.checkStatusLists(fresh);
  }

  protected goMarket(order: Order): Promise<void> {
    return this.acting.run(() => this.repurchaseService.visitStore(order));
  }

  protected repurchase(order: Order): Promise<void> {
    return this.acting.run(async () => {
      if (!order.c2c_customer) return this.repurchaseService.repurchase(order);
      const document = await this.askCustomer(order, order.c2c_customer);
      if (document !== undefined) await this.repurchaseService.repurchase(order, document);
    });
  }

  protected async presentQRModal({ code }: HandOver): Promise<void> {
    const { OrderCodeModal } = await import('../order-code/order-code.modal');
    await OrderCodeModal.open(this.modalController, code);
  }

  protected async presentPixQRModal(order: Order): Promise<void> {
    const { OrderPixPaymentModal } = await import('../order-pix-payment/order-pix-payment.modal');
    await OrderPixPaymentModal.open(this.modalController, {
      order: order.id,
      market: order.market.id,
      known: order,
    });
    if (await this.userService.getCurrentUser()) await this.loadOrder();
  }

  protected async openListProducts({ items }: Order): Promise<void> {
    const { OrderProductsModal } = await import('../order-products/order-products.modal');
    await OrderProductsModal.open(this.modalController, items);
  }

  protected async listMap({ market }: Order): Promise<void> {
    const { ListMapAppsModal } = await import('./list-map-apps.modal');
    await ListMapAppsModal.open(this.modalController, market.full_address ?? '');
  }

  protected async goToOrderReview({ id }: Order): Promise<void> {
    await this.navController.navigateForward(['/tabs/orders/rate', id]);
  }

  protected exportCart(order: Order, customer: OrderCustomer, seller: User): Promise<void> {
    const { document, name } = identityOf(customer);
    const fetchQuote = async () => {
      const address = await this.orderService.fileGenerate(order.id, {
        user_id: seller.id,
        file_type: 'pdf',
        user_document: document,
        user_name: name,
        seller_name: seller.first_name,
      });
      return this.files.fetch(address, 'orcamento.pdf');
    };
    return this.acting.run(async () => {
      const isHere = pageOfTap(this.router);
      try {
        const quote = await this.loading.during(fetchQuote, 'Gerando pdf...');
        if (!isHere()) return;
        await this.files.open(quote);
      } catch {
        return this.toast.customToast('errorToast', 'Erro ao exportar e baixar o PDF', 'top', 5000);
      }
      await this.toast.customToast('successToast', 'Carrinho exportado com sucesso!', 'top', 5000);
    });
  }

  protected whatsapp(): Promise<void> {
    return this.supportChat.open();
  }

  /** The document of the customer who gets the order this time; undefined when the user closes the question. */
  private async askCustomer({ market }: Order, former: OrderCustomer): Promise<string | undefined> {
    const { RepurchaseOptionsModal } = await import('./repurchase-options.modal');
    const isSeller = !!this.currentUser()?.external_sale_profile?.is_seller;
    const option = await RepurchaseOptionsModal.open(this.modalController, isSeller);
    if (!option) return undefined;
    if (option !== 'change-customer') return identityOf(former).document;
    const { CustomerModal } = await import('../../seller/customer/customer.modal');
    return (await CustomerModal.openFor(this.modalController, market.id))?.document;
  }

  /** Keeps a salesperson's profile with the customers that he may choose from. */
  private async readSalesProfile(): Promise<void> {
    const user = await this.userService.getCurrentUser();
    this.currentUser.set(user);
    if (!user?.external_sale_profile) return;
    const profile = await this.userService.getExternalProfile(0);
    const customers =
      profile && !profile.is_customer ? await this.userService.getSellerCustomer() : undefined;
    await this.userService.keepExternalProfile(profile, customers);
  }

  /** The timeline is drawn from the history alone, so only a failure of these lists is told. */
  private async checkStatusLists(order: Order): Promise<void> {
    try {
      await Promise.all([order, ...order.order_set].map(({ id }) => this.orderService.getStatusList(id)));
    } catch {
      await this.toast.customToast('errorToast', 'Tente novamente mais tarde.', 'top', 3000);
    }
  }
}
