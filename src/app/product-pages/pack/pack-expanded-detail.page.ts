/*
 * Shows a pack that was handed over and adds its products to the cart as separate entries. The
 * pack sits in a signal from which items, stock bound, starting quantity and button text follow. A
 * tap on the button goes through customer, quantity and models in that order, then through the
 * cart call, and last come the search event and the way back. A step that says no ends the run
 * without leaving the page. The chosen models live in a signal shared with the modal, so another
 * try starts from them.
 */
import { Component, computed, input, linkedSignal, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { AddingService } from '../../cart/adding.service';
import type { Send } from '../../cart/cart-changes.service';
import { CustomerChoiceService } from '../../cart/customer-choice.service';
import { CartService } from '../../cart/cart.service';
import { LineQuantityService } from '../../cart/line-quantity.service';
import type { Buyer } from '../../markets/buyer';
import { VisitService } from '../../markets/visit.service';
import { AlgoliaService } from '../../products/algolia.service';
import { offerPrice } from '../../products/current-price';
import { ProductListItemService } from '../../products/product-list-item.service';
import type { Pack } from '../../products/product.model';
import { capTexts } from '../../products/quantity-rules';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { ToastService } from '../../shell/core/toast.service';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { ProductGalleryComponent } from '../../shell/widgets/product-gallery.component';
import { FoldComponent } from '../parts/fold.component';
import { HeadingComponent } from '../parts/heading.component';
import { PriceComponent } from '../parts/price.component';
import { nameWithMeasure } from '../parts/product-words';
import { QuantitySelectorComponent } from '../quantity-selector/quantity-selector.component';
import { wayToList } from '../way-out';
import type { ChosenModels } from './configure-product.modal';
import { packItems, packsInStock } from './pack-items';

/** The most packs in one order. */
const perOrder = 10;

/** A ready-made bundle of a selection. It goes into the cart item by item. */
@Component({
  selector: 'vendaro-pack-expanded-detail',
  imports: [
    BackArrowComponent,
    ButtonComponent,
    FoldComponent,
    HeadingComponent,
    IonContent,
    IonFooter,
    IonHeader,
    IonToolbar,
    PriceComponent,
    ProductGalleryComponent,
    QuantitySelectorComponent,
  ],
  templateUrl: './pack-expanded-detail.page.html',
  styleUrl: '../frame/dock.scss',
})
export class PackExpandedDetailPage {
  /** From the address. */
  readonly marketId = input<string>();
  readonly selectionId = input<string>();

  protected readonly pack = signal(this.productListItemService.selectedPack());
  protected readonly items = computed(() => {
    const pack = this.pack();
    return pack ? packItems(pack) : [];
  });
  /**
   * The smaller bound counts: stock for 4 packs gives 4, stock for 25 gives 10.
   */
  protected readonly most = computed(() => Math.min(perOrder, packsInStock(this.items())));
  protected readonly quantity = linkedSignal({
    source: this.pack,
    // Starts at 0 when the stock yields no pack, which `addToCart` answers with a message instead
    // of an add.
    computation: () => Math.min(1, this.most()),
  });
  protected readonly marketCashback = computed(() => this.visits.buyer().market?.is_cashback);
  protected readonly adding = oneAtATime();
  /**
   * The busy text goes before the others. "Configurar Lista" stands only until the models have
   * been asked for once.
   */
  protected readonly action = computed(() => {
    if (this.adding.busy()) return 'Adicionando...';
    return this.packNeedsConfiguration() && !this.asked() ? 'Configurar Lista' : 'Adicionar';
  });
  protected readonly offerPrice = offerPrice;
  protected readonly nameWithMeasure = nameWithMeasure;

  /**
   * One product with models is enough. Where the list is missing, undefined > 0 is false, so that
   * product doesn't count.
   */
  private readonly packNeedsConfiguration = computed(() =>
    this.items().some(({ product }) => product.references?.length > 0),
  );
  /**
   * Falls back to false when another pack arrives.
   */
  private readonly asked = linkedSignal({ source: this.pack, computation: () => false });
  /**
   * Not cleared with the pack. Its keys are item objects, so choices left from one pack aren't
   * found for the items of another.
   */
  private readonly models: ChosenModels = signal(new Map());

  constructor(
    private readonly productListItemService: ProductListItemService,
    private readonly visits: VisitService,
    private readonly customerChoice: CustomerChoiceService,
    private readonly cartService: CartService,
    private readonly adds: AddingService,
    private readonly lines: LineQuantityService,
    private readonly algolia: AlgoliaService,
    private readonly modalController: ModalController,
    private readonly toast: ToastService,
    private readonly navController: NavController,
    private readonly router: Router,
  ) {}

  /** Ionic keeps one page for all packs of a store. */
  ionViewWillEnter(): void {
    // When nothing new was handed over, the pack on the screen stays, with its quantity and
    // models.
    const pack = this.productListItemService.takePack();
    if (pack) this.pack.set(pack);
  }

  /** When the pack can't be added, it stays on the screen for another try. */
  protected addToCart(pack: Pack): Promise<void> {
    // Taken once at the tap, so that the checks, prices and cart call after the awaits concern the
    // same customer.
    const buyer = this.visits.buyer();
    // Has to be taken before the first await, while the page of the tap is still the current one.
    const isHere = pageOfTap(this.router);
    return this.adding.run(async () => {
      if (this.customerChoice.asksFirst(buyer)) return;
      if (this.quantity() < 1) return this.onMaxQuantity(true);
      if (this.packNeedsConfiguration() && !(await this.askModels())) return;
      // Read before the add is awaited, since `items` would follow a pack that arrives in the
      // meantime.
      const ids = this.items().map(({ product }) => product.id);
      if (!(await this.addItems(pack, buyer))) return;
      // Not awaited, and a failure is only logged: the items are in the cart by now, so the event
      // mustn't hold up the way back.
      this.algolia.sendEvent('conversion', 'eventNameProductIntoCart', ids).catch(logFailure('Search event'));
      // During the request the customer may have gone elsewhere, or this kept page may have turned
      // to another pack. In either case going back would take them away from what they are looking
      // at.
      if (isHere() && this.pack() === pack) await this.navigate();
    });
  }

  protected onMaxQuantity(reached: boolean): void {
    // With stock for ten packs or more the order's cap is what stops the customer, so the message
    // about stock stays away.
    if (reached && this.most() < perOrder) void this.toast.customToast('primaryToast', capTexts.stock);
  }

  protected async navigate(): Promise<void> {
    // Market 101 and selection 2 lead to /tabs/market/101/selection/2. When there is no such way,
    // the browser-like step back takes its place.
    const way = wayToList({ selectionId: this.selectionId() }, this.marketId() ?? '');
    if (way) await this.navController.navigateBack(way.commands);
    else this.navController.back();
  }

  /** True when the pack is to be added with the models that were chosen. */
  private async askModels(): Promise<boolean> {
    // Set before the modal opens, so the label changes even if the customer closes it without
    // adding. The next tap opens the modal again all the same.
    this.asked.set(true);
    const { ConfigureProductModal } = await import('./configure-product.modal');
    // A dismissal without an answer counts as a no.
    return !!(await ConfigureProductModal.open(this.modalController, this.models));
  }

  private addItems(pack: Pack, buyer: Buyer): Promise<boolean> {
    const market_id = this.marketId();
    const items = this.items();
    // An item that is twice in the pack makes 6 for three packs. Without a chosen model the
    // reference is null.
    const entries = items.map((item) => ({
      id: item.product.id,
      quantity: item.quantity * this.quantity(),
      reference: this.models().get(item)?.id ?? null,
    }));
    // Prices are set when the carts are known, since a price may depend on what they hold: with 5
    // in the cart, 1 more is priced as 6. Entries and items were fixed before and match by index.
    const send: Send = (carts) => {
      const products = entries.map((entry, index) =>
        this.lines.priced(entry, items[index].product, buyer, carts),
      );
      // Without a market in the address the spread adds nothing, so the key is left out of the
      // request data.
      return this.cartService.add(buyer, { products, ...(market_id && { market_id }) });
    };
    const about = { name: `pack ${pack.id}` };
    return this.adds.add({ buyer, about }, entries, send, 'Adicionando ...');
  }
}
