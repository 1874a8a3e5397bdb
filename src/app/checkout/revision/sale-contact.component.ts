import { Component, input } from '@angular/core';
import type { BuyerContact } from '../order.model';

/** Where the buyer of a salesperson's sale will hear of it. */
@Component({
  selector: 'app-sale-contact',
  template: `
    <section class="v-card v-stack">
      <h2>Informações da venda</h2>
      <p>
        Telefone: <b class="v-num">{{ contact().cellphone }}</b>
      </p>
      <p>
        E-mail: <b>{{ contact().email }}</b>
      </p>
    </section>
  `,
  styleUrl: '../step.scss',
  styles: '.v-num { white-space: nowrap }',
})
export class SaleContactComponent {
  readonly contact = input.required<Pick<BuyerContact, 'cellphone' | 'email'>>();
}
