import { Component, computed, resource, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { documentTextOutline } from 'ionicons/icons';
import { settings } from '../../../settings/settings';
import { BrowserService } from '../../device/browser.service';
import { FileService } from '../../device/file.service';
import { ShareService } from '../../device/share.service';
import { OrderDatePipe } from '../../orders/order-date.pipe';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { valueOf } from '../../shell/core/read-value';
import { ToastService } from '../../shell/core/toast.service';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { NoHitsComponent } from '../../shell/widgets/no-hits.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';
import { tellFailure } from '../tell-failure';
import { BillignsService, type Invoice } from './billigns.service';
import { filterInvoices, type InvoiceFilter } from './filter-invoices';

addIcons({ documentTextOutline });

const listFilter = [
  { title: 'Tudo' },
  { title: '7 dias', days: 7 },
  { title: '15 dias', days: 15 },
  { title: '30 dias', days: 30 },
];

/** All invoices. The customer can search, open and share them. */
@Component({
  selector: 'vendaro-receipt',
  imports: [
    HeaderComponent,
    IonButton,
    IonContent,
    IonIcon,
    IonSkeletonText,
    IonToolbar,
    LoadFailedComponent,
    NoHitsComponent,
    NumberToBRLPipe,
    OrderDatePipe,
    SearchBarComponent,
  ],
  templateUrl: './receipt.page.html',
  styleUrl: './receipt.page.scss',
})
export class ReceiptPage {
  protected readonly listFilter = listFilter;
  protected readonly selectedChip = signal(listFilter[0]);
  protected readonly wanted = signal<InvoiceFilter>({});
  protected readonly invoices = resource({ loader: () => waitedFor(this.billignsService.getBillings()) });
  protected readonly invoicesFilter = computed(() =>
    filterInvoices(valueOf(this.invoices) ?? [], this.wanted()),
  );
  protected readonly sharing = oneAtATime();

  private readonly searchBar = viewChild.required(SearchBarComponent);

  constructor(
    private readonly billignsService: BillignsService,
    private readonly browser: BrowserService,
    private readonly files: FileService,
    private readonly shareSheet: ShareService,
    private readonly toast: ToastService,
    private readonly router: Router,
  ) {}

  ionViewDidEnter(): void {
    this.searchBar().focus();
  }

  protected goFilter(chip: (typeof listFilter)[number]): void {
    // A period counts for all stores, so no store's name may stay in the field.
    this.searchBar().text.set('');
    this.selectedChip.set(chip);
    this.wanted.set({ days: chip.days });
  }

  protected openPDF({ file }: Invoice): Promise<void> {
    return this.browser.openInApp(
      `${settings.documentViewerUrl}?embedded=true&url=${encodeURIComponent(file)}`,
    );
  }

  protected share({ file, url, order_number }: Invoice): Promise<void> {
    const number = String(order_number).replace(/[^\w-]/g, '');
    const name = `nota-fiscal-${number}.pdf`;
    return this.sharing.run(async () => {
      const isHere = pageOfTap(this.router);
      try {
        const copy = await waitedFor(this.files.fetch(file, name));
        if (isHere()) await this.shareSheet.share({ text: 'Nota fiscal', url, file: copy });
      } catch {
        if (isHere()) tellFailure(this.toast);
      }
    });
  }
}
