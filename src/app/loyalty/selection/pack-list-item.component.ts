/*
 * Draws a pack as one wide button and leads to the pack's own page when it is tapped. The price
 * comes from offerPrice, and the template compares it with the pack's own price: only a lower one
 * brings up the old price, struck through, and the is-low look. A tap first hands the pack to
 * ProductListItemService, then navigates with the store and the selection in the query.
 */
import { Component, computed, input } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import type { MarketId } from '../../markets/market.model';
import { storePage } from '../../markets/store-page';
import { offerPrice } from '../../products/current-price';
import { ProductListItemService } from '../../products/product-list-item.service';
import type { Pack } from '../../products/product.model';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { PictureDirective } from '../../shell/widgets/picture.directive';

/** A ready-made bundle among the others of a selection. */
@Component({
  selector: 'pack-list-item',
  imports: [NumberToBRLPipe, PictureDirective],
  template: `
    @let lowered = price() < pack().price;
    <button type="button" class="v-plain v-prod" (click)="open()">
      <span class="v-tile"
        ><img loading="lazy" alt="" [appPicture]="pack().resized_image?.image_200x200"
      /></span>
      <span class="brand">{{ pack().category?.name }}</span>
      <span class="name">{{ pack().name }}</span>
      <span class="was">
        @if (lowered) {
          <s class="v-old">R$ {{ pack().price | numberToBRL }}</s>
        }
      </span>
      <span class="v-price" [class.is-low]="lowered">
        <span><small>R$ </small>{{ price() | numberToBRL }}</span>
      </span>
    </button>
  `,
  styles: 'button { width: 100% }',
})
export class PackListItemComponent {
  readonly pack = input.required<Pack>();
  readonly marketId = input.required<MarketId>();
  readonly selectionId = input.required<number | string>();

  /**
   * With a pack price of 20 and an offer of 15, the template's lowered is true and both figures
   * show; at equal prices only this one does.
   */
  protected readonly price = computed(() => offerPrice(this.pack()));

  constructor(
    private readonly productListItemService: ProductListItemService,
    private readonly navController: NavController,
  ) {}

  protected async open(): Promise<void> {
    // Comes before the navigation, so that the pack is already handed over when the next page is
    // created.
    this.productListItemService.handOverPack(this.pack());
    await this.navController.navigateForward(storePage('pack-expand-detail', this.marketId()), {
      queryParams: { marketId: this.marketId(), selectionId: this.selectionId() },
    });
  }
}
