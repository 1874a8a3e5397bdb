/*
 * Lets the salesperson pick the way of paying, and shows below the tiles what that kind still
 * needs. A tap writes the kind straight into the sale service, and the template follows that
 * signal: a bank slip brings up the list of terms, Pix and the link bring up the contact fields.
 * The form group and the chosen term both live in the service and not here, so they outlast a
 * switch from one kind to another and can be read by the next step.
 */
import { Component } from '@angular/core';
import { ContactFieldsComponent } from '../../checkout/contact-fields.component';
import { BankSlipComponent } from '../wholesale-checkout/bank-slip.component';
import { paymentKinds } from '../wholesale-checkout/payment-kinds';
import { CheckoutSalesForceService } from './checkout-sales-force.service';

/** How the customer pays, and where his link or Pix code is sent. */
@Component({
  selector: 'app-step-two',
  imports: [BankSlipComponent, ContactFieldsComponent],
  template: `
    @let type = sale.paymentSelected().type;
    <div class="v-sec"><h2>Como deseja pagar?</h2></div>
    @for (kind of payment; track kind.type) {
      @let isOn = kind.type === type;
      <button
        type="button"
        class="v-pick"
        [class.is-on]="isOn"
        [attr.aria-pressed]="isOn"
        (click)="sale.paymentSelected.set(kind)"
      >
        <img [src]="kind.icon" alt="" /><b>{{ kind.label }}</b>
      </button>
    }
    @if (type === 'boleto_borcelo') {
      <app-sales-force-billet
        [(selectedDeadline)]="sale.selectedDeadline"
        (listed)="sale.keepListedDeadline($event)"
      />
    } @else {
      <section class="v-card v-stack">
        <h2>Dados do comprador</h2>
        <p class="v-muted">
          @if (type === 'pix') {
            Ao <b>Finalizar pedido</b>, um código PIX será enviado ao cliente, através do telefone e/ou e-mail
            a seguir:
          } @else {
            Ao <b>Finalizar pedido</b>, um link de pagamento será enviado ao cliente, através do telefone e/ou
            e-mail a seguir:
          }
        </p>
        <app-contact-fields [form]="sale.sellerFormGroup" />
      </section>
    }
  `,
  styleUrl: '../wholesale-checkout/tiles.scss',
  host: { class: 'v-page v-stack' },
})
export class StepTwoComponent {
  /**
   * A template reaches only the members of its class, so the imported list is exposed as one.
   */
  protected readonly payment = paymentKinds;

  constructor(protected readonly sale: CheckoutSalesForceService) {}
}
