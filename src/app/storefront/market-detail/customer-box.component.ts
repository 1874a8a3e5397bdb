/*
 * Tells a salesperson for whom he is buying and what credit is left, or asks for a customer where
 * the visit lacks one. All of it derives from the buyer signal of VisitService: nothing is copied
 * here, so a change of customer shows as soon as that signal changes. Both buttons lead to the
 * same choice. A buyer with neither a customer nor the lack of one gets no box at all.
 */
import { Component, computed } from '@angular/core';
import { UserService } from '../../account/user.service';
import { CustomerChoiceService } from '../../cart/customer-choice.service';
import { CreditUnknownComponent } from '../../markets/credit-unknown.component';
import { VisitService } from '../../markets/visit.service';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';

/** A salesperson's customer, and how much he may still spend. Without a customer, the way to choose one. */
@Component({
  selector: 'app-customer-box',
  imports: [CreditUnknownComponent, NumberToBRLPipe],
  template: `
    @let customer = buyer().customer;
    @if (customer) {
      <div class="box v-row">
        <img src="/assets/imgs/icons/icon-home.svg" alt="" width="24" height="24" />
        <div class="who" data-clarity-mask="true">
          <b>{{ customer.fantasy_name || customer.name }}</b>
          @let balance = this.balance();
          @if (balance !== null) {
            <div class="v-small">
              Saldo disponível
              @if (balance === undefined) {
                <app-credit-unknown />
              } @else if (hasBalance()) {
                <b class="amount v-num">R$ {{ balance.tolerance_limit | numberToBRL }}</b>
              } @else {
                <b>Cliente sem limite</b>
              }
            </div>
          }
        </div>
        <button type="button" class="v-link" (click)="choose()">Trocar cliente</button>
      </div>
    } @else if (buyer().lacksCustomer) {
      <div class="box v-row">
        <img src="/assets/imgs/icons/icon-home.svg" alt="" width="24" height="24" />
        <b class="who">Para quem é a venda?</b>
        <button type="button" class="v-link" (click)="choose()">Escolher cliente</button>
      </div>
    }
  `,
  styles: `
    .box {
      flex-wrap: wrap;
      row-gap: 0;
      margin-block: var(--v-1) var(--v-2);
      padding: var(--v-2) var(--v-3);
      border-radius: var(--v-r-control);
      background: var(--v-blue-soft);
    }
    .who {
      flex: 1 1 9rem;
    }
    .amount {
      white-space: nowrap;
    }
  `,
})
export class CustomerBoxComponent {
  protected readonly buyer = this.visits.buyer;
  /**
   * Has three kinds of answer, which the template keeps apart: null hides the balance line,
   * undefined shows that the credit is unknown, and anything else is a credit to judge by
   * hasBalance. Merging null and undefined would lose one of the first two.
   */
  protected readonly balance = computed(() => this.buyer().credit);
  /**
   * The template asks this only after it has ruled out null and undefined. False there reads as
   * "Cliente sem limite".
   */
  protected readonly hasBalance = computed(() => this.userService.hasBalance(this.balance()));

  constructor(
    private readonly choice: CustomerChoiceService,
    private readonly visits: VisitService,
    private readonly userService: UserService,
  ) {}

  protected async choose(): Promise<void> {
    // Read at the tap and not earlier, so that the choice is made for the store being visited at
    // that moment. Without a store the tap does nothing.
    const { market } = this.buyer();
    if (market) await this.choice.choose(market.id);
  }
}
