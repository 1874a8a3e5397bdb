import {
  Component,
  computed,
  effect,
  input,
  linkedSignal,
  type OnInit,
  signal,
  untracked,
} from '@angular/core';
import { Router } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { reorderThreeOutline } from 'ionicons/icons';
import { HapticsService } from '../../device/haptics.service';
import { VisitService } from '../../markets/visit.service';
import type { Market } from '../../markets/market.model';
import { failureText } from '../../shell/core/failure-text';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { ToastService } from '../../shell/core/toast.service';
import { patience } from '../../shell/core/waited-for';
import { within } from '../../shell/core/within';
import { CartChangesService } from '../cart-changes.service';
import { CartItemComponent } from '../cart-item/cart-item.component';
import { CartLinesService } from '../cart-item/cart-lines.service';
import type { Cart } from '../cart.model';
import { CartService } from '../cart.service';
import { CartChecksService } from './cart-checks.service';
import { CartPanelComponent } from './cart-panel.component';
import { groupedRows, plainRows } from './cart-rows';

addIcons({ reorderThreeOutline });

/** So many rows fill a screen. The others are drawn a few at a time, so that taps are answered in between. */
const firstRows = 6;
const nextRows = 8;

/** One cart: its lines, and its totals at the bottom. */
@Component({
  selector: 'orvo-cart',
  imports: [CartItemComponent, CartPanelComponent, IonIcon],
  templateUrl: './cart.component.html',
  styleUrl: './cart.component.scss',
})
export class CartComponent implements OnInit {
  readonly cart = input.required<Cart>();
  readonly market = input.required<Market>();

  protected readonly updatedItems = computed(
    () => new Set(this.checks.cartChanged(this.cartId())?.updated_items.map(({ item }) => item.id)),
  );
  /** What the server has changed comes first. */
  private readonly rows = computed(() => {
    const { items } = this.cart();
    const updated = this.updatedItems();
    const lines = [
      ...items.filter(({ id }) => updated.has(id)),
      ...items.filter(({ id }) => !updated.has(id)),
    ];
    return this.market().is_external_sale ? groupedRows(lines) : plainRows(lines);
  });
  protected readonly drawnRows = computed(() => this.rows().slice(0, this.drawn()));

  private readonly cartId = computed(() => this.cart().id);
  /** The first check is over. Until then an overlay covers the rows, and drawing more would only delay the answer. */
  private readonly checked = signal(false);
  private readonly drawn = linkedSignal({ source: this.cartId, computation: () => firstRows });

  constructor(
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly visits: VisitService,
    private readonly checks: CartChecksService,
    private readonly router: Router,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly haptics: HapticsService,
    lines: CartLinesService,
  ) {
    effect((onCleanup) => {
      if (!this.checked() || this.drawn() >= this.rows().length) return;
      const timer = setTimeout(() => this.drawn.update((drawn) => drawn + nextRows), 20);
      onCleanup(() => clearTimeout(timer));
    });
    effect(() => {
      const cart = this.cart();
      untracked(() => lines.dropUnsellable(cart));
    });
  }

  ngOnInit(): void {
    void this.checkCartUpdates();
  }

  async clearCart(): Promise<void> {
    this.haptics.notification('success');
    const id = this.cartId();
    const wish = { buyer: this.visits.buyer(), about: { name: `cart ${id}` } };
    const send = async (carts: Cart[]) => {
      // It may be gone already: by a request that got no answer, or on another phone.
      if (carts.some((cart) => cart.id === id)) await this.cartService.clear(id);
      else await this.cartService.forget(id);
    };
    const clear = async () => {
      // A change that waits for another try would fill the cart again.
      await this.cartChanges.settled();
      await this.cartChanges.quietly(wish, send);
    };
    try {
      await this.loading.untilAnswered(clear, 'Esvaziando carrinho');
    } catch (reason) {
      const refused = 'Ops! Não foi possível esvaziar o carrinho, tente novamente.';
      await this.toast.customToast('errorToast', failureText(reason, refused));
    }
  }

  private async checkCartUpdates(): Promise<void> {
    const id = this.cartId();
    const buyer = this.visits.buyer();
    const isHere = pageOfTap(this.router);
    const check = async () => {
      // Else a product whose add is tried again would come into the cart under the tap that pays it.
      const adding = within(patience, this.cartChanges.settled());
      await this.cartService.knownCarts(buyer);
      const isUpdated = await this.checks.check(id);
      await adding;
      return isUpdated;
    };
    const updated = await this.loading
      .during(check, 'Verificando alterações...')
      .catch(logFailure('Check of the cart'));
    this.checked.set(true);
    // When the check has emptied the cart, the page tells which products are gone.
    if (!updated || this.checks.emptied().includes(id)) return;
    const { CartChangedModal } = await import('../notices/cart-changed.modal');
    if (isHere()) await CartChangedModal.open(this.modalController);
  }
}
