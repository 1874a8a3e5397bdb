import { Component, computed, resource } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { chevronForwardOutline, documentTextOutline } from 'ionicons/icons';
import { valueOf } from '../../shell/core/read-value';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { BillignsService } from './billigns.service';

addIcons({ chevronForwardOutline, documentTextOutline });

/** The newest invoice, and the way to all of them. */
@Component({
  selector: 'vendaro-billings',
  imports: [HeaderComponent, IonContent, IonIcon, IonSkeletonText, LoadFailedComponent, NumberToBRLPipe],
  template: `
    <vendaro-header title="Notas Fiscais" backButton HRef="/tabs/profile" />
    <ion-content class="v-on-ground">
      <div class="v-page v-stack">
        <button type="button" class="v-pick" [disabled]="notInvoices()" (click)="openReceipt()">
          <span class="v-ic"><ion-icon name="document-text-outline" aria-hidden="true" /></span>
          <span class="v-grow lines">
            <b>Minhas notas fiscais</b>
            @if (newest(); as invoice) {
              <span class="v-muted">Pedido:<wbr />{{ invoice.order_number }}</span>
              <strong>{{ invoice.company_name }}</strong>
              <span class="v-num">R$ {{ invoice.total_price ?? 0 | numberToBRL }}</span>
            } @else if (notInvoices()) {
              <span class="v-muted">Não encontramos nenhuma nota fiscal disponivel no momento.</span>
            } @else if (invoices.isLoading()) {
              <ion-skeleton-text role="img" aria-label="Carregando notas" animated />
            }
          </span>
          @if (!notInvoices()) {
            <ion-icon name="chevron-forward-outline" aria-hidden="true" />
          }
        </button>
        @if (invoices.error()) {
          <app-load-failed (retry)="invoices.reload()" />
        }
      </div>
    </ion-content>
  `,
  styles: `
    .v-pick {
      padding: var(--v-4);
      border-radius: var(--v-r-card);
      box-shadow: none;
    }
    .v-ic {
      align-self: start;
    }
    .lines {
      display: grid;
      gap: var(--v-1);
      overflow-wrap: anywhere;
    }
    ion-skeleton-text {
      height: 4.25rem;
    }
  `,
})
export class BillingsPage {
  protected readonly invoices = resource({ loader: () => waitedFor(this.billignsService.getBillings()) });
  protected readonly newest = computed(() => valueOf(this.invoices)?.at(0));
  protected readonly notInvoices = computed(() => valueOf(this.invoices)?.length === 0);

  constructor(
    private readonly billignsService: BillignsService,
    private readonly navController: NavController,
  ) {}

  protected async openReceipt(): Promise<void> {
    await this.navController.navigateForward('/tabs/profile/my-receipt');
  }
}
