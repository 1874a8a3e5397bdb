/*
 * Shows a notice about the separate payments and below it one item per package, in the order
 * given. Each item follows its own order; nothing is reported back from here.
 */
import { Component, input } from '@angular/core';
import { AttentionComponent } from '../attention.component';
import type { CartPackage } from '../electronics.model';
import { FollowOrderItemComponent } from './follow-order-item.component';

/** The packages that have become orders. */
@Component({
  selector: 'app-follow-order',
  imports: [AttentionComponent, FollowOrderItemComponent],
  template: `
    <app-attention tone="amber">
      Os pagamentos acompanham os pacotes e são processados separadamente. Fique atento as notificações de
      compra do seu aplicativo de banco.
    </app-attention>
    @for (item of packages(); track item.id) {
      <app-follow-order-item [item]="item" />
    }
  `,
  styleUrl: '../../checkout/step.scss',
  host: { class: 'v-stack' },
})
export class FollowOrderComponent {
  /**
   * Ids must be unique, as the list is tracked by them: a new object under a known id updates its
   * item instead of restarting it.
   */
  readonly packages = input.required<CartPackage[]>();
}
