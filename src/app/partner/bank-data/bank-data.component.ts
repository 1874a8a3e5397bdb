import { Component, resource } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { ellipsisVerticalOutline, locate } from 'ionicons/icons';
import { ModalController } from '../../shell/core/modal-controller';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { PartnerReadService } from '../partner-read.service';
import { PartnerService } from '../partner.service';

addIcons({ ellipsisVerticalOutline, locate });

/** The account to which a partner's commission is paid. */
@Component({
  selector: 'vendaro-bank-data',
  imports: [IonButton, IonIcon, IonSkeletonText, LoadFailedComponent],
  templateUrl: './bank-data.component.html',
  styleUrl: './bank-data.component.scss',
})
export class BankDataComponent {
  protected readonly account = resource({
    loader: () => this.reads.read(() => this.partnerService.getBank()),
  });

  constructor(
    private readonly partnerService: PartnerService,
    private readonly reads: PartnerReadService,
    private readonly modalController: ModalController,
  ) {
    partnerService.savedBank$.pipe(takeUntilDestroyed()).subscribe((account) => this.account.set(account));
  }

  protected async presentActionSheetModal(): Promise<void> {
    const { BankMenuModal } = await import('./bank-menu.modal');
    if (await BankMenuModal.open(this.modalController)) await this.presentBankModal();
  }

  protected async presentBankModal(): Promise<void> {
    const { AddBankModal } = await import('./add-bank.modal');
    await AddBankModal.open(this.modalController);
  }
}
