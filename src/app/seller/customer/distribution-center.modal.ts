import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronForwardOutline } from 'ionicons/icons';
import type { DistributionCenter } from '../../account/user.model';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';

addIcons({ chevronForwardOutline });

/** Asks from which centre a sale starts where several serve the customer, and says so where none does. */
@Component({
  selector: 'app-modal-select-distribution-center',
  imports: [IonIcon, SheetComponent],
  template: `
    <app-sheet heading="Escolha o estabelecimento para iniciar a venda:">
      <div class="v-stack">
        @for (center of distributionCenter(); track center.id) {
          <button type="button" class="v-pick" (click)="selectedDistribution(center)">
            <img [src]="center.image" alt="" width="44" height="44" />
            <span class="v-grow">
              <b>{{ center.company_name }}</b>
              <small>{{ center.state_name }}</small>
            </span>
            <ion-icon name="chevron-forward-outline" aria-hidden="true" />
          </button>
        } @empty {
          <div class="v-empty">
            <img src="assets/imgs/icons/img-no-cd.png" alt="" />
            <p>Você não possui nenhum estabelecimento <br />para iniciar a venda.</p>
          </div>
        }
      </div>
    </app-sheet>
  `,
  styles: '.v-pick img { border-radius: 50%; object-fit: cover }',
})
export class DistributionCenterModal {
  readonly distributionCenter = input.required<DistributionCenter[]>();

  constructor(private readonly modalController: ModalController) {}

  static open(
    modals: ModalController,
    distributionCenter: DistributionCenter[],
  ): Promise<DistributionCenter | undefined> {
    return openModal(modals, {
      component: DistributionCenterModal,
      componentProps: { distributionCenter },
      cssClass: 'modal-select-distribution',
    });
  }

  protected async selectedDistribution(center: DistributionCenter): Promise<void> {
    await this.modalController.dismiss(center);
  }
}
