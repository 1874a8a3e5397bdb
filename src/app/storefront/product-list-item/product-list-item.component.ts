/*
 * Shows one product as a card and opens its page on a tap. The faces, picture and cart mark are
 * derived from the `product` input, the buyer and the carts, so the card follows a change in its
 * sources without being told. Taps arrive through `follow` and `followUnit`. Where they act, they
 * end in `openProduct`, except a price tap on a product with a variable price, which goes to the
 * seller's price service. `openProduct` gathers where the customer came from, hands the product
 * over and navigates last.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { CartService } from '../../cart/cart.service';
import { SellerPriceService } from '../../cart/seller-price.service';
import { VisitService } from '../../markets/visit.service';
import { PriceVariationService } from '../../products/price-variation.service';
import { productEvent } from '../../products/product-event';
import { ProductListItemService } from '../../products/product-list-item.service';
import type { Product } from '../../products/product.model';
import { FirebaseService } from '../../shell/core/firebase.service';
import { inkOn } from '../../shell/widgets/ink-on';
import { MeasureComponent } from '../../shell/widgets/measure.component';
import { ButtonAddCardComponent } from '../button-add-card/button-add-card.component';
import { CardQuantityService } from '../button-add-card/card-quantity.service';
import { type ListOrigin, productRoute } from '../product-route';
import { type CardFace, cardFaces, type CardLine, unitWord } from './card-faces';

const noPicture = '/assets/imgs/icons/notImage.png';

/** One product of a list. Cards come and go while the list scrolls, so all that one shows is computed. */
@Component({
  selector: 'product-list-item',
  imports: [ButtonAddCardComponent, MeasureComponent, TitleCasePipe],
  templateUrl: './product-list-item.component.html',
  styleUrl: './product-list-item.component.scss',
})
export class ProductListItemComponent {
  readonly product = input.required<Product>();
  readonly origin = input<ListOrigin>({});
  /** The card's place in its list, from 0. No page reads it. */
  readonly positionItemList = input<number>();
  /** The product's page is about to open. */
  readonly productSelected = output<boolean>();

  protected readonly buyer = this.visits.buyer;
  private readonly customPrice = computed(() =>
    this.priceVariationService.customPriceOf(this.product(), this.cartService.carts()),
  );
  /**
   * The product is priced first and the faces are built from that result, not from the raw input.
   * The custom price goes into both steps, so a seller's new price in a cart changes the faces
   * too.
   */
  protected readonly faces = computed(() => {
    const buyer = this.buyer();
    const customPrice = this.customPrice();
    const product = this.quantities.priced(this.product(), buyer, customPrice);
    return cardFaces(product, buyer, customPrice);
  });
  protected readonly hasVariablePrice = computed(() =>
    this.priceVariationService.haveVariablePrice(this.product()),
  );
  protected readonly inCart = computed(() => this.quantities.quantityOf(this.product()) > 0);
  /**
   * Writable, so that `loadError` can replace it, yet it starts afresh when the card gets another
   * product. `||` also passes over an empty address: with no `small_image` the full `image` is
   * used, then the placeholder.
   */
  protected readonly picture = linkedSignal(
    () => this.product().small_image || this.product().image || noPicture,
  );
  protected readonly unitWord = unitWord;
  protected readonly inkOn = inkOn;

  constructor(
    private readonly visits: VisitService,
    private readonly cartService: CartService,
    private readonly quantities: CardQuantityService,
    private readonly priceVariationService: PriceVariationService,
    private readonly sellerPrice: SellerPriceService,
    private readonly productListItemService: ProductListItemService,
    private readonly firebaseService: FirebaseService,
    private readonly navController: NavController,
  ) {}

  protected loadError(): void {
    // If the placeholder itself fails to load, the same value is set again, which changes nothing,
    // so there is no loop.
    this.picture.set(noPicture);
  }

  protected async follow(tap: CardLine['tap']): Promise<void> {
    // The first face speaks for the whole card: when it is unavailable, no line of the card
    // reacts.
    if (!tap || this.faces()[0].form === 'unavailable') return;
    if (tap === 'price' && this.hasVariablePrice()) await this.sellerPrice.priceVariation(this.product());
    else await this.openProduct();
  }

  /** The word beside the price. On a regular card it opens the product; on others it belongs to the price. */
  protected async followUnit({ form }: CardFace, tap: Event): Promise<void> {
    if (form !== 'regular') return;
    // Keeps the tap from bubbling, so that a handler on an element around the word doesn't answer
    // it a second time.
    tap.stopPropagation();
    await this.openProduct();
  }

  private async openProduct(): Promise<void> {
    const product = this.product();
    // The origin is spread first, so the card's own place and the present carts win over fields of
    // the same name.
    const from = {
      ...this.origin(),
      positionItemList: this.positionItemList(),
      carts: this.cartService.carts(),
    };
    // Without a current store the route is built from the product's own store id alone.
    const market = this.buyer().market ?? { id: product.market };
    const { commands, queryParams } = productRoute(product, market, from);
    // `sort` works in place, so a copy is sorted and the list's product keeps its gallery as it
    // was. Orders 3, 1, 2 become 1, 2, 3.
    const gallery = [...product.gallery].sort((one, other) => one.order - other.order);
    this.productSelected.emit(true);
    this.productListItemService.handOverProduct({ ...product, gallery });
    // Not awaited: the page opens without waiting for the event to be recorded.
    void this.firebaseService.registerFirebaseEvent('view_item', productEvent(product));
    await this.navController.navigateForward(commands, { queryParams });
  }
}
