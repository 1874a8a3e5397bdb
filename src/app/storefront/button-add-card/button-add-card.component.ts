import { Component, computed, input } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { CustomerChoiceService } from '../../cart/customer-choice.service';
import { VisitService } from '../../markets/visit.service';
import type { Product } from '../../products/product.model';
import { startQuantity, stepOf } from '../../products/quantity-rules';
import { CardQuantityService } from './card-quantity.service';
import { showsTrash } from './shows-trash';

/** The plus on a card, which turns into a stepper once the product is in the cart. */
@Component({
  selector: 'button-add-card',
  templateUrl: './button-add-card.component.html',
  styles: `
    :host {
      display: contents;
    }
    svg {
      width: 22px;
      height: 22px;
      fill: none;
      stroke: currentColor;
      stroke-width: 1.5;
      stroke-linecap: round;
    }
    button {
      touch-action: manipulation;
    }
    .quantity {
      /* The rail keeps its width, whatever the size of the letters. */
      font-size: min(var(--v-t-lead), 64px / var(--digits));
    }
  `,
})
export class ButtonAddCardComponent {
  readonly product = input.required<Product>();

  protected readonly quantity = computed(() => this.quantities.quantityOf(this.product()));
  protected readonly showRmBtn = computed(() => showsTrash(this.product(), this.quantity()));

  constructor(
    protected readonly quantities: CardQuantityService,
    private readonly visits: VisitService,
    private readonly customerChoice: CustomerChoiceService,
    private readonly navController: NavController,
    private readonly router: Router,
  ) {}

  protected async addQuantity(): Promise<void> {
    const buyer = this.visits.buyer();
    if (!buyer.user) return this.askToSignIn();
    if (this.customerChoice.asksFirst(buyer)) return;
    const product = this.product();
    const start = startQuantity(product, 'card');
    const wanted = this.quantity() > 0 ? Math.max(start, this.quantity() + stepOf(product)) : start;
    return this.quantities.updateQuantity(product, wanted);
  }

  protected removeQuantity(): Promise<void> {
    const product = this.product();
    if (this.showRmBtn()) return this.quantities.deleteItem(product);
    return this.quantities.updateQuantity(product, this.quantity() - stepOf(product));
  }

  /** A campaign's page is open to visitors, who have no cart. */
  private async askToSignIn(): Promise<void> {
    await this.navController.navigateForward('/auth', { queryParams: { next: this.router.url } });
  }
}
