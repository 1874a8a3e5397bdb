import { Component, effect, resource, signal, untracked } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { calendarOutline, giftOutline, informationCircleOutline, ticketOutline } from 'ionicons/icons';
import { OrderDatePipe } from '../../../orders/order-date.pipe';
import { ModalController } from '../../../shell/core/modal-controller';
import { type Page, PagedList } from '../../../shell/core/paged-list';
import { waitedFor } from '../../../shell/core/waited-for';
import { BackArrowComponent } from '../../../shell/widgets/back-arrow.component';
import { LoadFailedComponent } from '../../../shell/widgets/load-failed.component';
import { MorePagesComponent } from '../../../shell/widgets/more-pages.component';
import { NumberToBRLPipe } from '../../../shell/widgets/number-to-brl.pipe';
import { CounterComponent } from '../../counter.component';
import type { LuckyNumber, LuckyNumberPage, PurchaseTicket, VoucherPage } from '../../draw.model';
import { BirthdayHandOverService } from '../birthday-hand-over.service';
import { BirthDayVendaroService } from '../birthday-vendaro.service';

addIcons({ calendarOutline, giftOutline, informationCircleOutline, ticketOutline });

/**
 * All lucky numbers and vouchers of the customer. They are read at each visit: since the home tab's card was drawn, he
 * may have spent a voucher at a till, or won another.
 */
@Component({
  selector: 'app-detail-birthday-vendaro',
  imports: [
    BackArrowComponent,
    CounterComponent,
    IonButton,
    IonContent,
    IonIcon,
    IonSkeletonText,
    LoadFailedComponent,
    MorePagesComponent,
    NumberToBRLPipe,
    OrderDatePipe,
  ],
  templateUrl: './detail-birthday-vendaro.page.html',
  styleUrl: '../../prize-lists.scss',
  styles: `
    .v-line {
      gap: var(--v-2) 10px;
      font-size: var(--v-t-body);
    }
    .date {
      flex-basis: 100%;
    }
    .is-numbers {
      --ion-color-primary: var(--v-green);
    }
    .is-vouchers {
      --ion-color-primary: var(--v-amber);
    }
  `,
})
export class DetailBirthdayVendaroPage {
  protected readonly handed = this.birthdayHandOver.known;
  protected readonly firstNumbers = resource({
    params: this.handed,
    loader: () => waitedFor(this.birthDayVendaroService.listNumbersLooks(1)),
  });
  protected readonly firstVouchers = resource({
    params: this.handed,
    loader: () => waitedFor(this.birthDayVendaroService.listVoucher(0)),
  });
  protected readonly selectedCard = signal<'numbers' | 'vouchers'>('numbers');
  protected readonly cuponNumbers = new PagedList<LuckyNumberPage, LuckyNumber>(
    (first, page) => this.readNumbers(first, page),
    ({ numeroDaSorte: { serie, numero } }) => `${serie} ${numero}`,
  );
  protected readonly voucherList = new PagedList<VoucherPage, PurchaseTicket>(
    (first, page, before) => this.readVouchers(first, page, before),
    (ticket) => JSON.stringify(ticket),
  );
  /** "sáb., 26 dezembro - 12:00": the short weekday brings its own full stop. */
  protected readonly moment = 'EEE, d MMMM - HH:mm';

  constructor(
    private readonly birthdayHandOver: BirthdayHandOverService,
    private readonly birthDayVendaroService: BirthDayVendaroService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {
    effect(() => {
      const page = this.firstNumbers.hasValue() && this.firstNumbers.value();
      if (page) untracked(() => void this.cuponNumbers.first(page));
    });
    effect(() => {
      const page = this.firstVouchers.hasValue() && this.firstVouchers.value();
      if (page) untracked(() => void this.voucherList.first(page));
    });
  }

  protected async close(): Promise<void> {
    await this.navController.navigateBack('/tabs/menu');
  }

  protected async openInfoBirthday(): Promise<void> {
    const { InfoBirthdayModal } = await import('../sheets/info-birthday.modal');
    await InfoBirthdayModal.open(this.modalController);
  }

  protected async openDisplayCode(ticket: PurchaseTicket): Promise<void> {
    const { DisplayCodeModal } = await import('../sheets/display-code.modal');
    await DisplayCodeModal.open(this.modalController, ticket);
  }

  private async readNumbers(first: LuckyNumberPage, page: number): Promise<Page<LuckyNumber>> {
    if (page === 0) {
      return {
        items: newestFirst(first.retorno.lista, (entry) => entry.numeroDaSorte.dataGeracao),
        last: false,
      };
    }
    const { retorno, paginas } = await this.birthDayVendaroService.listNumbersLooks(page + 1);
    const isMore = page + 1 < paginas;
    return { items: retorno.lista, last: !isMore };
  }

  private async readVouchers(
    first: VoucherPage,
    page: number,
    before: number,
  ): Promise<Page<PurchaseTicket>> {
    if (page === 0) {
      const items = newestFirst(first.results, (ticket) => ticket.dataRegistro);
      return { items, last: items.length >= first.count };
    }
    const { results, total_pages } = await this.birthDayVendaroService.listVoucher(page);
    const isComplete = before + results.length === first.count;
    const isMore = page < total_pages;
    return { items: results, last: isComplete || !isMore };
  }
}

function newestFirst<T>(entries: T[], dateOf: (entry: T) => string): T[] {
  const timeOf = (entry: T) => Date.parse(dateOf(entry)) || 0;
  return [...entries].sort((one, other) => timeOf(other) - timeOf(one));
}
