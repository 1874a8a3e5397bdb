import { Component, computed, input, resource } from '@angular/core';
import { FormControl } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { repeatOutline } from 'ionicons/icons';
import type { MarketId } from '../../markets/market.model';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { valueOf } from '../../shell/core/read-value';
import { waitedFor } from '../../shell/core/waited-for';
import { FieldComponent } from '../../shell/form/field/field.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { type Frequency, RecurringPurchaseService } from '../recurring-purchase.service';

addIcons({ repeatOutline });

/** Asks how often an order shall come again. */
@Component({
  selector: 'app-frequency',
  imports: [
    ButtonComponent,
    FieldComponent,
    IonButton,
    IonIcon,
    IonSkeletonText,
    LoadFailedComponent,
    SheetComponent,
  ],
  template: `
    <app-sheet>
      <div class="v-stack">
        <div class="v-sheet-head">
          <span class="v-ic"><ion-icon name="repeat-outline" aria-hidden="true" /></span>
          <h2 class="v-grow">Compre com recorrência e não se preocupe mais!</h2>
        </div>
        @if (optionsFrequency.isLoading()) {
          <ion-skeleton-text animated />
        } @else if (optionsFrequency.error()) {
          <app-load-failed (retry)="optionsFrequency.reload()" />
        } @else {
          <app-field
            stacked
            label="Frequência de entrega"
            placeholder="Selecione a frequência de entrega"
            [control]="optionFrequencySelected"
            [options]="options()"
          />
        }
        <vendaro-button
          action="Comprar com recorrência"
          [disabled]="optionFrequencySelected.value === null"
          (click)="confirm()"
        />
        <ion-button expand="block" fill="clear" (click)="answer(null)">Não quero</ion-button>
      </div>
    </app-sheet>
  `,
  styles: 'ion-skeleton-text { height: 56px; margin: 0 }',
})
export class FrequencyModal {
  /** The store's id. */
  readonly dataFromCaller = input.required<MarketId>();

  protected readonly optionsFrequency = resource({
    params: () => this.dataFromCaller(),
    loader: ({ params }) => waitedFor(this.recurringPurchaseService.getOptionsFrequencySubscriptions(params)),
  });
  protected readonly options = computed(
    () =>
      valueOf(this.optionsFrequency)?.map(({ id, description }) => ({ value: id, name: description })) ?? [],
  );
  protected readonly optionFrequencySelected = new FormControl<Frequency['id'] | null>(null);

  constructor(
    private readonly recurringPurchaseService: RecurringPurchaseService,
    private readonly modalController: ModalController,
  ) {}

  /** Null when the order shall come just once, undefined when the customer closes the sheet. */
  static open(modals: ModalController, dataFromCaller: MarketId): Promise<Frequency | null | undefined> {
    return openModal(modals, {
      component: FrequencyModal,
      componentProps: { dataFromCaller },
      cssClass: 'modal-frequency-product',
    });
  }

  protected async confirm(): Promise<void> {
    const chosen = this.optionFrequencySelected.value;
    await this.answer(valueOf(this.optionsFrequency)?.find(({ id }) => id === chosen));
  }

  protected async answer(frequency: Frequency | null | undefined): Promise<void> {
    await this.modalController.dismiss(frequency);
  }
}
