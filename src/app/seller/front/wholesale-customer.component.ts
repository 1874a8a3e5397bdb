/*
 * Shows the customer of the sale with a badge for ICMS and the available balance, or a question
 * with a button when nobody is chosen. The customer comes in from the parent, while the credit is
 * read from the buyer of the current visit. The template tells the states of that credit apart,
 * and both of its buttons lead to the same dialog for choosing a customer.
 */
import { Component, computed, input } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import type { SellerCustomer } from '../../account/user.model';
import { UserService } from '../../account/user.service';
import { CreditUnknownComponent } from '../../markets/credit-unknown.component';
import { VisitService } from '../../markets/visit.service';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { IcmsBadgeComponent } from '../icms-badge.component';
import { SalesOfForceService } from '../sales-of-force.service';

/** For whom the salesperson sells, at which kind of prices, and how much that customer may still spend. */
@Component({
  selector: 'app-wholesale-customer',
  imports: [CreditUnknownComponent, IcmsBadgeComponent, IonSkeletonText, NumberToBRLPipe],
  template: `
    @let customer = this.customer();
    <div class="v-row">
      <img src="assets/imgs/icons/icon-home.svg" alt="" width="24" height="24" />
      @if (customer) {
        <p class="who">
          <b>{{ customer.fantasy_name || customer.name }}</b> {{ customer.external_id }}
        </p>
        <app-icms-badge [willPayIcms]="customer.will_pay_icms" />
      } @else {
        <b class="who">Para quem é a venda?</b>
        <button type="button" class="v-link" (click)="showCustomerModal()">Escolher cliente</button>
      }
    </div>
    @if (customer) {
      <div class="v-row">
        <p class="who v-small">
          Saldo disponível
          @let credit = this.credit();
          @if (credit === undefined) {
            <app-credit-unknown />
          } @else if (credit && hasBalance()) {
            <b class="amount v-num" [class.is-used-up]="credit.tolerance_limit <= 0">
              R$ {{ credit.tolerance_limit | numberToBRL }}
            </b>
          } @else if (credit) {
            <b>Cliente sem limite</b>
          } @else {
            <ion-skeleton-text animated role="status" aria-label="Carregando" />
          }
        </p>
        <button type="button" class="v-link" (click)="showCustomerModal()">Trocar cliente</button>
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      margin-block: var(--v-1) var(--v-3);
      padding: var(--v-3) var(--v-3) 0;
      border-radius: var(--v-r-control);
      background: var(--v-blue-soft);
    }
    .v-row {
      flex-wrap: wrap;
    }
    ion-skeleton-text {
      display: inline-block;
      width: 5.5em;
      vertical-align: middle;
    }
    .who {
      flex: 1 1 8rem;
    }
    app-icms-badge {
      background: var(--v-surface) !important;
    }
    .amount {
      color: var(--v-green-text);
      font-size: var(--v-t-body);
      white-space: nowrap;
    }
    .is-used-up {
      color: var(--v-red-text);
    }
  `,
})
export class WholesaleCustomerComponent {
  /**
   * Undefined as long as no customer is chosen; the row with the balance is then left out
   * altogether.
   */
  readonly customer = input<SellerCustomer>();

  /**
   * The template depends on the kind of emptiness: undefined shows that the credit is unknown,
   * while null shows the loading placeholder. Turning one into the other would change what the
   * salesperson sees.
   */
  protected readonly credit = computed(() => this.visits.buyer().credit);
  /**
   * Decides between an amount and "Cliente sem limite". An amount of 0 or less is still shown as a
   * number, only in red.
   */
  protected readonly hasBalance = computed(() => this.userService.hasBalance(this.credit()));
  private readonly changing = oneAtATime();

  constructor(
    private readonly visits: VisitService,
    private readonly userService: UserService,
    private readonly salesOfForceService: SalesOfForceService,
  ) {}

  /**
   * Nothing is taken from the dialog here. A new choice shows up through the customer input and
   * the buyer of the visit.
   */
  protected showCustomerModal(): Promise<void> {
    return this.changing.run(() => this.salesOfForceService.callCustomerModal());
  }
}
