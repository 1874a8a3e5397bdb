import { Component, resource } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { storefrontOutline } from 'ionicons/icons';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { waitedFor } from '../../shell/core/waited-for';
import { within } from '../../shell/core/within';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { ConfirmModal } from '../../shell/widgets/confirm.modal';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { BusinessService } from '../business.service';
import type { BusinessProfile } from '../partner.model';

addIcons({ storefrontOutline });

/** In milliseconds. After that the page can be used again, although the answer is still awaited. */
const longestOverlay = 6000;

/** The businesses that a customer has registered. */
@Component({
  selector: 'vendaro-business',
  imports: [
    ButtonComponent,
    HeaderComponent,
    IonContent,
    IonFooter,
    IonIcon,
    IonSkeletonText,
    LoadFailedComponent,
  ],
  templateUrl: './business.page.html',
  styleUrl: './business.page.scss',
})
export class BusinessPage {
  /** Each change starts a read of its own, also while an older read still runs. */
  private readonly changes = this.businessService.changes;
  protected readonly businesses = resource({
    params: this.changes,
    loader: () => waitedFor(this.businessService.getB2bProfile()),
  });

  constructor(
    private readonly businessService: BusinessService,
    private readonly loading: LoadingService,
    private readonly modalController: ModalController,
  ) {}

  protected async callRegisterModal(): Promise<void> {
    const { RegisterBusinessModal } = await import('./register-business.modal');
    await RegisterBusinessModal.open(this.modalController);
  }

  protected async callDeleteModal({ id, fantasy_name }: BusinessProfile): Promise<void> {
    const confirmed = await ConfirmModal.open(this.modalController, {
      name: 'vendaro-delete-modal delete-business-modal',
      image: 'assets/imgs/icons/cross-mark.svg',
      heading: 'Tem certeza que deseja excluir este estabelecimento?',
      text: fantasy_name,
      yes: 'EXCLUIR',
      no: 'CANCELAR',
      danger: true,
    });
    if (!confirmed) return;
    const deletion = this.loading.untilAnswered(() => this.businessService.deleteB2bProfile(id));
    await this.behindOverlay(deletion, 'Excluindo negócio...').catch(logFailure('Deletion of a business'));
    // Also after a refusal, the list tells whether the business is gone.
    this.getB2bProfileList();
  }

  protected getB2bProfileList(): void {
    this.businesses.reload();
  }

  private async behindOverlay<T>(request: Promise<T>, message: string): Promise<T> {
    await this.loading.during(() => within(longestOverlay, request), message);
    return request;
  }
}
