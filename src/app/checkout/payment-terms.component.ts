import { Component, effect, input, output, resource, untracked } from '@angular/core';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import type { PaymentDeadline } from '../account/user.model';
import { UserService } from '../account/user.service';
import type { Cart } from '../cart/cart.model';
import type { Market } from '../markets/market.model';
import { valueOf } from '../shell/core/read-value';
import { waitedFor } from '../shell/core/waited-for';
import { LoadFailedComponent } from '../shell/widgets/load-failed.component';

/** Reads and lists the terms in which a cart's bank slip may be paid. Its host says which one counts. */
@Component({
  selector: 'app-payment-terms',
  imports: [IonRadio, IonRadioGroup, IonSkeletonText, LoadFailedComponent],
  template: `
    <section class="v-card v-stack">
      <h2>{{ heading() }}</h2>
      @if (deadlines.hasValue()) {
        <ion-radio-group
          aria-label="Prazo para pagamento"
          [value]="marked()?.id"
          (ionChange)="selectDeadLine($event.detail.value)"
        >
          @for (deadline of deadlines.value(); track deadline.id) {
            <!-- The group tells nothing of a tap on the term that is marked already. -->
            <ion-radio
              labelPlacement="end"
              justify="start"
              [value]="deadline.id"
              (click)="selectDeadLine(deadline.id)"
              (keydown.space)="selectDeadLine(deadline.id)"
              >{{ deadline.descricao }}</ion-radio
            >
          }
        </ion-radio-group>
        @if (deadlines.value().length === 0) {
          <p class="v-muted">Não há prazos de pagamento para este pedido.</p>
        }
      } @else if (deadlines.error()) {
        <app-load-failed (retry)="deadlines.reload()" />
      } @else {
        <ion-skeleton-text animated role="status" aria-label="Carregando..." />
      }
    </section>
  `,
  styleUrl: './step.scss',
})
export class PaymentTermsComponent {
  readonly market = input.required<Pick<Market, 'external_code'>>();
  readonly cart = input.required<Pick<Cart, 'products_lines_ids'>>();
  readonly marked = input<PaymentDeadline>();
  readonly heading = input('Prazo para pagamento:');
  /** Undefined until the server has answered. */
  readonly listed = output<PaymentDeadline[] | undefined>();
  readonly chosen = output<PaymentDeadline | undefined>();

  protected readonly deadlines = resource({
    loader: () => {
      const { external_code } = this.market();
      const { products_lines_ids } = this.cart();
      return waitedFor(this.userService.getSalesForceDeadlines(external_code ?? '', products_lines_ids));
    },
  });

  constructor(private readonly userService: UserService) {
    effect(() => {
      const list = valueOf(this.deadlines);
      untracked(() => this.listed.emit(list));
    });
  }

  protected selectDeadLine(id: unknown): void {
    this.chosen.emit(valueOf(this.deadlines)?.find((deadline) => deadline.id === id));
  }
}
