import { Component, computed, ElementRef, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { arrowDownOutline } from 'ionicons/icons';
import { filter } from 'rxjs';
import type { User } from '../../account/user.model';
import { UserService } from '../../account/user.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { ToastService } from '../../shell/core/toast.service';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';
import { PullDirective } from '../../shell/widgets/pull.directive';
import { orderNews } from '../order-news';
import { OrderService } from '../order.service';
import { dateParamsOf, type OrdersQuestion, type OrdersTab, type Period } from './list-query';
import { OrderItemComponent } from './order-item/order-item.component';
import { OrderSection } from './order-section';

addIcons({ arrowDownOutline });

type Narrowing = Omit<OrdersQuestion, 'tab'>;

/** The user's orders, in progress and finished; a partner has his sales beside them. */
@Component({
  selector: 'app-order-list',
  imports: [
    ButtonEmptyComponent,
    HeaderComponent,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    PullDirective,
    IonSkeletonText,
    IonToolbar,
    LoadFailedComponent,
    OrderItemComponent,
    SearchBarComponent,
  ],
  templateUrl: './order-list.page.html',
  styleUrl: './order-list.page.scss',
})
export class OrderListPage {
  protected readonly tabs = [
    { name: 'purchases', label: 'Pedidos' },
    { name: 'sales', label: 'Vendas' },
  ] as const;
  /** Undefined until the phone's store has answered. */
  protected readonly user = signal<User | null | undefined>(undefined);
  protected readonly selectedTab = signal<OrdersTab>('purchases');
  protected readonly searchText = signal('');
  /** Undefined while their first pages are awaited. */
  protected readonly sections = signal<OrderSection[] | undefined>(undefined);
  protected readonly failed = computed(() => this.sections()?.some(({ list }) => list.failed()));
  protected readonly empty = computed(() => this.sections()?.every((section) => section.isEmpty()));

  private selectedFilter: Period = '0';
  /** What was asked last: the answers to anything else are dropped. */
  private asked?: OrdersQuestion;

  constructor(
    private readonly orderService: OrderService,
    private readonly modalController: ModalController,
    private readonly toast: ToastService,
    userService: UserService,
    host: ElementRef<HTMLElement>,
  ) {
    userService.currentUser$.pipe(takeUntilDestroyed()).subscribe((user) => this.follow(user));
    orderNews(host, orderService)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.renew());
    // First pages that are still on their way may be older than the change.
    orderService.changed$
      .pipe(
        filter(() => !this.sections()),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.retry());
  }

  protected changeTab(tab: OrdersTab): Promise<void> {
    this.selectedTab.set(tab);
    this.searchText.set('');
    return this.load();
  }

  protected async applySearch(): Promise<void> {
    const search = this.searchText();
    if (search) await this.load({ dateParams: dateParamsOf(this.selectedFilter), search });
  }

  protected clear(): Promise<void> {
    this.searchText.set('');
    return this.load({ dateParams: dateParamsOf(this.selectedFilter) });
  }

  protected async openFilter(): Promise<void> {
    const { FilterOrdersModal } = await import('./filter-orders/filter-orders.modal');
    const choice = await FilterOrdersModal.open(this.modalController, this.selectedFilter);
    if (!choice) return;
    this.selectedFilter = choice.selectedFilter;
    await this.loadInPlace({ dateParams: dateParamsOf(this.selectedFilter) });
  }

  protected async doRefresh(refresher: IonRefresher): Promise<void> {
    await Promise.all([this.load(), refresher.complete()]);
  }

  protected retry(): Promise<void> {
    return this.load(this.asked);
  }

  protected async showMore({ list, adding }: OrderSection): Promise<void> {
    try {
      await adding.run(() => list.next());
    } catch (reason) {
      logFailure('Erro ao carregar mais pedidos:')(reason);
      await this.toast.customToast('errorToast', 'Tente novamente mais tarde.', 'top', 3000);
    }
  }

  /** The page may have been opened before the customer signed in. */
  private follow(user: User | null): void {
    const isSame = user?.id === this.user()?.id;
    this.user.set(user);
    if (isSame) return;
    this.selectedFilter = '0';
    this.asked = undefined;
    void this.changeTab('purchases');
  }

  private renew(): void {
    for (const { list } of this.sections() ?? []) void list.renew();
  }

  private load(narrowing?: Narrowing): Promise<void> {
    this.sections.set(undefined);
    return this.loadInPlace(narrowing);
  }

  /** What is shown stays until both lists are there. */
  private async loadInPlace(narrowing?: Narrowing): Promise<void> {
    if (!this.user()) return;
    const question = { ...narrowing, tab: this.selectedTab() };
    this.asked = question;
    const sections = (['inProgress', 'finished'] as const).map(
      (kind) => new OrderSection(kind, this.orderService),
    );
    await Promise.all(sections.map(({ list }) => list.first(question)));
    if (question === this.asked) this.sections.set(sections);
  }
}
