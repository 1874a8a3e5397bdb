/*
 * Loads a salesperson's customers and lists those that a search or a flag filter leaves. Both
 * write to the one signal `narrowing`, where the later replaces the earlier, so the two don't
 * combine. The shown list is computed from that signal and the loaded customers, without a new
 * request. The filter sheet and the customer's details are imported when they are asked for.
 */
import { Component, computed, resource, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type { SellerCustomer } from '../../account/user.model';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { NoHitsComponent } from '../../shell/widgets/no-hits.component';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';
import type { FinanceFlag } from '../finance-flags';
import { FinanceFlagsComponent } from '../finance-flags.component';
import { HistoryPaymentService } from '../history-payment.service';
import { maskDocument } from '../mask-document';
import { narrowedCustomers, type Narrowing } from './narrowed-customers';

/** A salesperson's customers, and how each of them stands. */
@Component({
  selector: 'app-history-payment',
  imports: [
    FinanceFlagsComponent,
    HeaderComponent,
    IonContent,
    IonSkeletonText,
    IonToolbar,
    LoadFailedComponent,
    NoHitsComponent,
    SearchBarComponent,
  ],
  templateUrl: './history-payment.page.html',
  styleUrl: './history-payment.page.scss',
})
export class HistoryPaymentPage {
  protected readonly listClient = resource({
    loader: () => waitedFor(this.historyPaymentService.getConsultListClient()),
  });
  protected readonly search = signal('');
  private readonly narrowing = signal<Narrowing>({ text: '' });
  /**
   * Empty while the first load runs and after a failed one, so an empty list alone doesn't mean
   * that nothing matched.
   */
  protected readonly filteredList = computed(() =>
    this.listClient.hasValue() ? narrowedCustomers(this.listClient.value(), this.narrowing()) : [],
  );
  /**
   * True only for a filter with at least one flag. The page starts with an empty text, and an
   * empty set of flags leaves every customer in, so neither counts.
   */
  protected readonly filtered = computed(() => {
    const narrowing = this.narrowing();
    return 'flags' in narrowing && narrowing.flags.length > 0;
  });
  protected readonly maskDocument = maskDocument;

  /** The flags that were ticked last. A search ends the filter, but the sheet shows them again. */
  private filtrosSelecionados: FinanceFlag[] = [];
  private readonly filtering = oneAtATime();

  constructor(
    private readonly historyPaymentService: HistoryPaymentService,
    private readonly modalController: ModalController,
  ) {}

  protected searchChange(text: string): void {
    this.search.set(text);
    // Drops any flags in force, which turns `filtered` false.
    this.narrowing.set({ text });
  }

  /** Closing the sheet takes the filter away. */
  protected openFilter(): Promise<void> {
    return this.filtering.run(async () => {
      const { FilterFinancialModal } = await import('./filter-financial.modal');
      // A closed sheet yields undefined, taken here as no flags. `narrowing` then becomes an empty
      // set of flags, which brings back the whole list and replaces a search text as well.
      const flags = (await FilterFinancialModal.open(this.modalController, this.filtrosSelecionados)) ?? [];
      // Kept beside the signal because a later search overwrites `narrowing`, and the next sheet
      // needs these to start from.
      this.filtrosSelecionados = flags;
      this.narrowing.set({ flags });
    });
  }

  protected async openDetail({ id }: SellerCustomer): Promise<void> {
    const { DetailClientModal } = await import('../detail-client/detail-client.modal');
    await DetailClientModal.open(this.modalController, { idClient: id });
  }
}
