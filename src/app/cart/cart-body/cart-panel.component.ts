import { Component, computed, input, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import {
  calendarOutline,
  chevronDownOutline,
  chevronUpOutline,
  downloadOutline,
  refreshOutline,
} from 'ionicons/icons';
import { FileService } from '../../device/file.service';
import { VisitService } from '../../markets/visit.service';
import type { Market } from '../../markets/market.model';
import { failureText } from '../../shell/core/failure-text';
import { LoadingService } from '../../shell/core/loading.service';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { ToastService } from '../../shell/core/toast.service';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { CartChangesService } from '../cart-changes.service';
import { isBelowMinimum, panelTotals } from '../cart-totals';
import type { Cart } from '../cart.model';
import { CartService } from '../cart.service';
import { RemovedProductsComponent } from '../notices/removed-products.component';
import { HandOverService } from './hand-over.service';

addIcons({
  calendarOutline,
  chevronDownOutline,
  chevronUpOutline,
  downloadOutline,
  refreshOutline,
});

/** A cart's totals, a seller's actions and the way to the checkout. */
@Component({
  selector: 'app-cart-panel',
  imports: [ButtonComponent, IonIcon, NumberToBRLPipe, RemovedProductsComponent],
  templateUrl: './cart-panel.component.html',
  styleUrl: './cart-panel.component.scss',
  host: { class: 'v-dock' },
})
export class CartPanelComponent {
  readonly cart = input.required<Cart>();
  readonly market = input.required<Market>();

  /** The details are open. */
  protected readonly infoCart = signal(true);
  protected readonly estimate = computed(() => this.cart().market?.delivery_estimated_time);
  protected readonly totals = computed(() => panelTotals(this.cart(), !!this.market().is_external_sale));
  /** The totals may lack discounts: the answer to a change names none, only the read after it does. */
  protected readonly isBehind = computed(() => this.cartService.cartsState() !== 'fresh');
  protected readonly belowMinimum = computed(() => isBelowMinimum(this.cart(), this.market()));
  protected readonly sells = computed(() => {
    const { is_salesforce_flow, is_external_sale } = this.market();
    const isSeller = !!this.visits.buyer().user?.external_sale_profile?.is_seller;
    return isSeller && (is_salesforce_flow || is_external_sale);
  });

  private readonly selling = oneAtATime();

  constructor(
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly visits: VisitService,
    private readonly handOver: HandOverService,
    private readonly files: FileService,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly router: Router,
  ) {}

  protected refreshPrice(): Promise<void> {
    const { id } = this.cart();
    const wish = { buyer: this.visits.buyer(), about: { name: `prices ${id}` } };
    return this.sellerAction(() => this.cartChanges.quietly(wish, () => this.cartService.refreshCart(id)), {
      done: 'Preços atualizados com sucesso!',
      failed: 'Ops! Não foi possível atualizar os preços, tente novamente.',
    });
  }

  protected exportCart(): Promise<void> {
    const { id } = this.cart();
    const { user, customer } = this.visits.buyer();
    const fetchQuote = async () => {
      const address = await this.cartService.exportCart(id, {
        user_id: user?.id,
        file_type: 'pdf',
        user_document: customer?.document,
        user_name: customer?.name,
        seller_name: user?.first_name,
      });
      if (typeof address !== 'string') throw new Error('No quote was made');
      return this.files.fetch(address, 'orcamento.pdf');
    };
    return this.sellerAction(
      fetchQuote,
      { done: 'Carrinho exportado com sucesso!', failed: 'Erro ao exportar e baixar o PDF' },
      (quote) => this.files.open(quote),
    );
  }

  protected goToCheckout(): Promise<void> {
    return this.handOver.goToCheckout(this.cart());
  }

  /**
   * Sends the quantities that still wait first, so that prices or quote are those of the cart on the screen. `show` is
   * for what opens over the page on which the seller has tapped: on another one he neither sees nor hears of it.
   */
  private sellerAction<T>(
    work: () => Promise<T>,
    texts: { done: string; failed: string },
    show?: (answer: T) => Promise<void>,
  ): Promise<void> {
    const act = async () => {
      if (!(await this.cartChanges.settled())) throw new Error('The cart has other quantities');
      return work();
    };
    return this.selling.run(async () => {
      const isHere = pageOfTap(this.router);
      try {
        const answer = await this.loading.untilAnswered(act, '');
        if (show && !isHere()) return;
        await show?.(answer);
      } catch (reason) {
        return this.toast.customToast('errorToast', failureText(reason, texts.failed), 'top', 5000);
      }
      await this.toast.customToast('successToast', texts.done, 'top', 5000);
    });
  }
}
