import { Component, computed, input, type OnInit } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import type { CreditLimit } from '../account/user.model';
import { VisitService } from '../markets/visit.service';
import { LoadFailedComponent } from '../shell/widgets/load-failed.component';
import { CreditBarComponent } from './credit-bar.component';

/**
 * A customer's credit, and under it the host's content: what else a bank slip needs. Without credit only a notice
 * shows, but the hidden content still reads its terms.
 */
@Component({
  selector: 'app-credit-panel',
  imports: [CreditBarComponent, IonSpinner, LoadFailedComponent],
  template: `
    @if (balance(); as balance) {
      <div class="v-sec"><h2>Como você prefere pagar?</h2></div>
      <app-credit-bar [balance]="balance" />
    } @else if (isUnknown()) {
      <app-load-failed (retry)="ask()" />
    } @else if (isBeingRead()) {
      <p class="v-row v-muted" role="status"><ion-spinner aria-hidden="true" />Carregando...</p>
    } @else {
      <div class="v-empty">
        <img src="assets/imgs/icons/sem-limite.png" alt="" />
        <p>Você precisa ter crédito aprovado <br />para <br />usar a modalidade boleto.</p>
      </div>
    }
    <div [class.v-stack]="balance()" [hidden]="!balance()"><ng-content /></div>
  `,
  host: { class: 'v-stack' },
})
export class CreditPanelComponent implements OnInit {
  /** Null for a customer without credit. */
  readonly balance = input.required<CreditLimit | null>();

  /** The server hasn't told the credit of a salesperson's customer. */
  protected readonly isUnknown = computed(() => this.visits.buyer().credit === undefined);
  protected readonly isBeingRead = computed(() => {
    const { customer, credit } = this.visits.buyer();
    return !!customer && credit === null;
  });

  constructor(private readonly visits: VisitService) {}

  /** A store opens also where its customer's credit can't be read. */
  ngOnInit(): void {
    if (this.isUnknown()) this.ask();
  }

  protected ask(): void {
    const { market } = this.visits.buyer();
    if (market) void this.visits.renewCredit(market.id);
  }
}
