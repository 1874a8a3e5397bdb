import { Component, input } from '@angular/core';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import type { CheckoutResume } from '../electronics.model';

/** What the packages that are still to pay come to. */
@Component({
  selector: 'app-data-resume',
  imports: [NumberToBRLPipe],
  template: `
    @let sums = resume();
    <h3>Resumo dos valores</h3>
    <dl class="v-sum">
      <div>
        <dt>Total do(s) produto(s)</dt>
        <dd>R$ {{ sums.total_order | numberToBRL }}</dd>
      </div>
      <div [class.is-save]="!+sums.services">
        <dt>{{ +sums.services ? 'Serviço de montagem' : 'Taxa de serviço' }}</dt>
        <dd>{{ +sums.services ? 'R$ ' + (sums.services | numberToBRL) : 'Grátis' }}</dd>
      </div>
      <div [class.is-save]="!+sums.taxes">
        <dt>Taxa de entrega</dt>
        <dd>{{ +sums.taxes ? 'R$ ' + (sums.taxes | numberToBRL) : 'Grátis' }}</dd>
      </div>
      @if (+sums.discounts > 0) {
        <div class="is-save">
          <dt>Desconto total</dt>
          <dd>- R$ {{ sums.discounts | numberToBRL }}</dd>
        </div>
      }
      <div class="is-total">
        <dt>Valor a pagar</dt>
        <dd>R$ {{ sums.total_price | numberToBRL }}</dd>
      </div>
    </dl>
  `,
  styleUrl: '../package.scss',
  host: { class: 'v-card v-stack' },
})
export class DataResumeComponent {
  readonly resume = input.required<CheckoutResume>();
}
