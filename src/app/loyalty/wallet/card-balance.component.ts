/*
 * Shows one of three things: the available amount, a placeholder while loading, or an error with a
 * button that emits retry. The amount is tested first, so a known balance stays on screen while a
 * new reading goes on. The reading itself belongs to the parent, which passes balance and loading
 * in and hears of the wish to try again. The help button opens a dialog whose code is loaded on
 * demand.
 */
import { Component, computed, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { helpCircleOutline } from 'ionicons/icons';
import type { CashbackBalance } from '../../checkout/cashback.model';
import { amountOf } from '../../products/product-of';
import { ModalController } from '../../shell/core/modal-controller';
import { HiddenBalanceComponent } from '../../shell/widgets/hidden-balance.component';

addIcons({ helpCircleOutline });

/** What can be spent now. A balance that isn't known is never shown as none. */
@Component({
  selector: 'vendaro-cashback-card-balance',
  imports: [HiddenBalanceComponent, IonIcon, IonSkeletonText],
  template: `
    @let amount = available();
    <div class="v-sec">
      <p class="v-muted">Saldo disponível</p>
      <button type="button" class="v-icon-btn" aria-label="Como funciona" (click)="help()">
        <ion-icon name="help-circle-outline" aria-hidden="true" />
      </button>
    </div>
    @if (amount !== undefined) {
      <app-hidden-balance [amount]="amount" />
    } @else if (loading()) {
      <ion-skeleton-text animated />
    } @else {
      <p role="alert"><b>Não foi possível consultar o saldo.</b></p>
      <button type="button" class="v-link" (click)="retry.emit()">Tentar novamente</button>
    }
  `,
  styles: `
    .v-sec {
      margin: -12px -10px -8px 0;
    }
    ion-skeleton-text {
      width: 60%;
      height: var(--v-touch);
    }
  `,
  host: { class: 'v-card' },
})
export class CardBalanceComponent {
  readonly balance = input<Partial<CashbackBalance>>();
  readonly loading = input(false);
  readonly retry = output();

  /**
   * The template tells known from unknown by !== undefined, so a null must become undefined here
   * or it would count as a balance. An amount of 0 passes the ?? and is shown as such.
   */
  protected readonly available = computed(() => amountOf(this.balance()?.valorDisponivel) ?? undefined);

  constructor(private readonly modalController: ModalController) {}

  protected async help(): Promise<void> {
    // Fetched at the first tap, so the dialog adds nothing to the loading of this card.
    const { InformationModal } = await import('./information/information.modal');
    await InformationModal.open(this.modalController);
  }
}
