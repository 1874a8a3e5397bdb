/*
 * Gathers the customer's lucky numbers, scratch cards and gift cards, and shows them as tabs.
 * Reading the campaign fills a signal in `DrawCampaignService`; its flags decide which of the
 * three fixed tabs are offered, and the selection follows from those. Each tab carries its own
 * resource, reloaded when the page is entered and when the tab is chosen. Prizes open in sheets
 * that are imported on demand, and a card to be scratched goes to the scratch route.
 */
import { Component, computed, linkedSignal, resource, type ResourceRef, signal } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { chevronForwardOutline, helpCircleOutline } from 'ionicons/icons';
import { settings } from '../../../../settings/settings';
import { BrowserService } from '../../../device/browser.service';
import { OrderDatePipe } from '../../../orders/order-date.pipe';
import { ModalController } from '../../../shell/core/modal-controller';
import { waitedFor } from '../../../shell/core/waited-for';
import { HeaderComponent } from '../../../shell/header/header.component';
import { BackArrowComponent } from '../../../shell/widgets/back-arrow.component';
import { LoadFailedComponent } from '../../../shell/widgets/load-failed.component';
import { NumberToBRLPipe } from '../../../shell/widgets/number-to-brl.pipe';
import { CounterComponent } from '../../counter.component';
import type { ScratchCard } from '../../draw.model';
import { DrawCampaignService } from '../draw-campaign.service';
import { PrizeDrawService } from '../prize-draw.service';

addIcons({ chevronForwardOutline, helpCircleOutline });

interface Tab {
  kind: 'numbers' | 'cards' | 'vouchers';
  /**
   * The campaign's field that must be true for the tab to be offered.
   */
  flag: 'has_lucky_number' | 'has_scratch_card' | 'has_gift_card';
  name: string;
  /** The text for a customer who has none. */
  none: string;
  /**
   * The entries differ by kind, hence `unknown`. The value is undefined until the first read is
   * done.
   */
  list: ResourceRef<{ total: number; entries: unknown[] } | undefined>;
}

/** What the customer holds in the prize draw, one tab for each kind that the campaign gives. No screen leads here. */
@Component({
  selector: 'vendaro-prize-draw',
  imports: [
    BackArrowComponent,
    CounterComponent,
    HeaderComponent,
    IonButton,
    IonContent,
    IonIcon,
    IonSkeletonText,
    LoadFailedComponent,
    NumberToBRLPipe,
    OrderDatePipe,
  ],
  templateUrl: './prize-draw.page.html',
  styleUrls: ['../../prize-lists.scss', './prize-draw.page.scss'],
})
export class PrizeDrawPage implements ViewWillEnter {
  /**
   * The tabs do not use this resource's value: they follow `campaignData`, which the same call
   * sets in the service.
   */
  protected readonly campaign = resource({
    loader: () => waitedFor(this.drawCampaignService.getActiveDrawCampaigns()),
  });
  protected readonly campaignData = this.drawCampaignService.campaignData;
  /**
   * Asks for the first page only. The total is the one the answer states, so it need not equal the
   * number of entries.
   */
  protected readonly cupons = resource({
    loader: async () => {
      const { total, retorno } = await waitedFor(this.http.couponsByUser({ pag: '1' }));
      return { total, entries: retorno.lista };
    },
  });
  protected readonly raspadinhas = counted(() => this.http.scrapeByUser());
  protected readonly giftcard = counted(() => this.http.postGiftcard());
  protected readonly tabs = computed(() => this.allTabs.filter(({ flag }) => this.campaignData()[flag]));
  /**
   * Keeps the customer's tab when the campaign is read again, as long as it is still offered, and
   * otherwise takes the first. Comparing by identity works because `tabs` filters the same objects
   * of `allTabs` each time. Before the campaign is read there are no tabs, and the selection is
   * undefined.
   */
  protected readonly selected = linkedSignal<Tab[], Tab | undefined>({
    source: this.tabs,
    computation: (tabs, before) => tabs.find((tab) => tab === before?.value) ?? tabs.at(0),
  });
  protected readonly collapsed = signal(false);

  /**
   * Must stay below the three resources, which it reads at once while the fields are being set.
   * `tabs` may stand above it because a computed signal runs only when it is read.
   */
  private readonly allTabs: Tab[] = [
    {
      kind: 'numbers',
      flag: 'has_lucky_number',
      name: 'Números da sorte',
      none: 'Você não possui número da sorte.',
      list: this.cupons,
    },
    {
      kind: 'cards',
      flag: 'has_scratch_card',
      name: 'Minhas raspadinhas',
      none: 'Você não possui raspadinhas.',
      list: this.raspadinhas,
    },
    {
      kind: 'vouchers',
      flag: 'has_gift_card',
      name: 'Vales compra',
      none: 'Você não possui vale compras.',
      list: this.giftcard,
    },
  ];

  constructor(
    private readonly drawCampaignService: DrawCampaignService,
    private readonly http: PrizeDrawService,
    private readonly browser: BrowserService,
    private readonly modalController: ModalController,
    protected readonly navController: NavController,
  ) {}

  /** The scratch page leads back to this same page, and what the customer has won there may be in any of the lists. */
  ionViewWillEnter(): void {
    // A resource still in its first load ignores `reload`, so the first entry does not read the
    // lists twice.
    for (const { list } of this.allTabs) list.reload();
  }

  /**
   * Choosing the tab that is already selected still reads its list again.
   */
  protected goFilter(tab: Tab): void {
    this.selected.set(tab);
    tab.list.reload();
  }

  /** The bar appears once the page is scrolled a little way down, and disappears only at the very top. */
  protected onScroll(position: number): void {
    // Two thresholds keep the bar from flickering: at 20 it stays hidden on the way down, at 31 it
    // appears, back at 20 it remains, and at 0 it goes.
    this.collapsed.update((collapsed) => position > (collapsed ? 0 : 30));
  }

  protected async navigateHome(): Promise<void> {
    await this.navController.navigateForward('/tabs/menu');
  }

  /**
   * The id travels in the navigation state and not in the address. The guard of the scratch route
   * sends the customer back here without it.
   */
  protected async openRaspadinha({ id }: ScratchCard): Promise<void> {
    await this.navController.navigateForward('/prize-draw/scratch', { state: { id } });
  }

  protected async visualizarRaspadinha(amount: number): Promise<void> {
    const { OpenResultModal } = await import('./open-result.modal');
    await OpenResultModal.open(this.modalController, amount);
  }

  protected async openCardVoucher(amount: number): Promise<void> {
    const { CardVoucherModal } = await import('./card-voucher.modal');
    await CardVoucherModal.open(this.modalController, amount);
  }

  protected howItWorks(): Promise<void> {
    return this.browser.openOutside(settings.promotionUrl);
  }
}

/** Reads a list that comes as a whole. */
function counted<T>(read: () => Promise<T[]>) {
  // Gives a plain array the shape that `Tab.list` expects: three cards become a total of 3 with
  // those entries, and an empty list a total of 0. `resource` needs an injection context, so this
  // may be called from a field initialiser but not from a later event.
  return resource({
    loader: () => waitedFor(read()).then((entries) => ({ total: entries.length, entries })),
  });
}
