/*
 * Shows cart lines or the products of a package in one sheet, with a way to their store. `open`
 * hands the list over as the component's inputs, and `entries` brings both kinds of item into one
 * shape through `entryOf`, with prices that depend on the current market. Gifts fold out for one
 * entry at a time, and leaving for the store closes the sheet first.
 */
import { Component, computed, input, signal } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import type { MarketId } from '../../markets/market.model';
import { MarketService } from '../../markets/market.service';
import { frontRoute } from '../../markets/wholesale';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { unitAmount } from '../cart-item/line-amounts';
import { namesIcms } from '../cart-totals';
import type { CartItem, Gift } from '../cart.model';
import { GiftListComponent } from '../gift-list.component';
import { giftsOf } from '../gifts-of';
import { LinePictureComponent } from '../line-picture.component';

/** A product of one package of a split order. */
interface PackageProduct {
  image: string;
  name: string;
  price: number | string;
  quantity: number;
}

export interface ShoppingList {
  items: CartItem[] | PackageProduct[];
  /** The store that "Ir para loja" opens. */
  marketId: MarketId;
  notShowLink?: boolean;
}

/**
 * What the sheet shows of either kind of item. `quantity` is set only for a package's product,
 * while `gifts` is an empty list where there are none.
 */
type Entry = Omit<PackageProduct, 'quantity'> & { quantity?: number; brand?: string; gifts: Gift[] };

/** What is being bought, while a checkout is reviewed. */
@Component({
  selector: 'vendaro-list-cart',
  imports: [GiftListComponent, LinePictureComponent, NumberToBRLPipe, SheetComponent],
  templateUrl: './list-cart.modal.html',
  styles: `
    app-gift-list {
      margin-inline-start: var(--v-6);
    }
  `,
})
export class ListCartModal {
  readonly items = input.required<ShoppingList['items']>();
  readonly marketId = input.required<MarketId>();
  /** No screen sets it yet: leaves out the way to the store. */
  readonly notShowLink = input<boolean>();

  /**
   * Each new computation makes new entry objects, also for items that haven't changed.
   */
  protected readonly entries = computed(() => {
    const isIcmsApart = namesIcms(this.marketService.currentMarket);
    return this.items().map((item) => entryOf(item, isIcmsApart));
  });
  /**
   * Holds the entry object itself, not an index or id. Once `entries` is computed anew, the old
   * object matches none of the new ones.
   */
  protected readonly withOpenGifts = signal<Entry | null>(null);

  constructor(
    private readonly marketService: MarketService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  static async open(
    modals: ModalController,
    list: ShoppingList,
    cssClass = 'modal-list-payment',
  ): Promise<void> {
    // The list's keys become inputs by name, so a field of `ShoppingList` and its input must be
    // renamed together.
    await openModal(modals, { component: ListCartModal, componentProps: { ...list }, cssClass });
  }

  protected toggleGifts(entry: Entry): void {
    // One signal for the whole list: opening an entry replaces the one that was open, and a tap on
    // the open entry leaves null.
    this.withOpenGifts.update((open) => (open === entry ? null : entry));
  }

  protected async goToMarket(): Promise<void> {
    // Waits until the sheet is dismissed, so that it doesn't stay above the store's page.
    await this.modalController.dismiss();
    await this.navController.navigateForward(frontRoute(this.marketId(), this.marketService.currentMarket));
  }
}

/**
 * The `product` key alone tells a cart line from a package's product, which passes through with
 * its own price and quantity.
 */
function entryOf(item: CartItem | PackageProduct, isIcmsApart: boolean): Entry {
  if (!('product' in item)) return { ...item, gifts: [] };
  const { image, name, brand } = item.product;
  // A bonus counts as gifts only where the campaign names target items. Missing or empty ones give
  // no gifts, whatever `bonus` holds.
  const gifts = item.campaign_data?.targetItems?.length ? giftsOf(item) : [];
  // For a price of 10 with 1.80 of ICMS this gives 11.80, or 10 where the tax is named apart.
  return { image, name, brand, price: unitAmount(item, isIcmsApart), gifts };
}
