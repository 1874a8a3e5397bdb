import { Component } from '@angular/core';
import { oneAtATime } from '../shell/core/one-at-a-time';
import { VisitService } from './visit.service';

/** Stands where a customer's credit would, when the server hasn't told it: that is no customer without credit. */
@Component({
  selector: 'app-credit-unknown',
  template: `
    <b>não carregado</b>
    <button type="button" class="v-link" [disabled]="asking.busy()" (click)="ask()">
      {{ asking.busy() ? 'Consultando...' : 'Tentar novamente' }}
    </button>
  `,
  styles: 'b { white-space: nowrap }',
})
export class CreditUnknownComponent {
  protected readonly asking = oneAtATime();

  constructor(private readonly visits: VisitService) {}

  protected async ask(): Promise<void> {
    const { market } = this.visits.buyer();
    if (market) await this.asking.run(() => this.visits.renewCredit(market.id));
  }
}
