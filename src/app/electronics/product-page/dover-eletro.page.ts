import { TitleCasePipe } from '@angular/common';
import { Component, computed, signal } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { SellerPriceService } from '../../cart/seller-price.service';
import { HapticsService } from '../../device/haptics.service';
import { pointOf } from '../../location/point-of';
import { UnplacedAddressComponent } from '../../location/unplaced-address.component';
import { ProductFrameComponent } from '../../product-pages/frame/product-frame.component';
import { PurchaseQuantityComponent } from '../../product-pages/frame/purchase-quantity.component';
import type { PageRules } from '../../product-pages/page-rules';
import { boxBadge, loyaltyBadges, mvaBadges } from '../../product-pages/parts/badges';
import { BadgesComponent } from '../../product-pages/parts/badges.component';
import { NameAndPriceComponent } from '../../product-pages/parts/name-and-price.component';
import { SameCampaignComponent } from '../../product-pages/parts/same-campaign.component';
import { SelectCustomComponent } from '../../product-pages/parts/select-custom.component';
import { DistributionCenter } from '../../product-pages/distribution-center';
import { ProductActions, purchaseProviders } from '../../product-pages/product-actions';
import { ProductPurchase } from '../../product-pages/product-purchase';
import { shownPrice } from '../../product-pages/standard/shown-price';
import { type WayOut, wayToList, wayToStore } from '../../product-pages/way-out';
import { calcPrice, currentPrice } from '../../products/current-price';
import { PriceVariationService } from '../../products/price-variation.service';
import { ModalController } from '../../shell/core/modal-controller';
import { ToastService } from '../../shell/core/toast.service';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { addressLine } from '../address-line';
import { AttentionComponent } from '../attention.component';
import { OfferChoiceComponent } from '../offer-choice.component';
import { PlaceComponent } from '../place.component';
import { OfferRequestsService } from './offer-requests.service';
import { ProductOffers } from './product-offers';

/** Where an add leads: "Comprar" on to the cart, "Adicionar na sacola" back to the store. */
type Target = 'carrinho' | 'sacola';

const rules: PageRules = { place: 'standardPage', detail: true, searchEvent: 'click' };

/** The page of a product that several stores offer: one of them delivers it, or hands it out. */
@Component({
  selector: 'app-dover-eletro',
  imports: [
    AttentionComponent,
    BadgesComponent,
    ButtonComponent,
    ButtonEmptyComponent,
    IonSpinner,
    LoadFailedComponent,
    NameAndPriceComponent,
    OfferChoiceComponent,
    PlaceComponent,
    ProductFrameComponent,
    PurchaseQuantityComponent,
    SameCampaignComponent,
    SelectCustomComponent,
    UnplacedAddressComponent,
  ],
  providers: [purchaseProviders, ProductOffers],
  templateUrl: './dover-eletro.page.html',
  styles: `
    section {
      padding-top: var(--v-3);
      border-top: 1px solid var(--v-line);
    }
    [slot='buy'] {
      display: grid;
      gap: var(--v-2);
    }
    /* As high as the two ways that take its place. */
    .awaited {
      min-height: 8rem;
      justify-content: center;
    }
  `,
})
export class DoverEletroPage {
  protected readonly price = computed(() => {
    const product = this.purchase.product();
    const buyer = this.purchase.buyer();
    if (product.is_segmented_campaign) return shownPrice(product, buyer);
    const price = currentPrice(product, buyer, this.purchase.customPrice());
    if (!product.low_price || product.low_price === product.price) return { price };
    return { price, old: calcPrice(product, buyer, Math.max(product.price, product.low_price)) };
  });
  protected readonly hasVariablePrice = computed(() =>
    this.priceVariationService.haveVariablePrice(this.purchase.product()),
  );
  protected readonly badges = computed(() => {
    const product = this.purchase.product();
    const unity_type = new TitleCasePipe().transform(product.unity_type);
    return [...mvaBadges(product, this.purchase.buyer()), ...boxBadge({ ...product, unity_type })];
  });
  protected readonly loyaltyBadges = loyaltyBadges;
  protected readonly addressLine = addressLine;
  protected readonly pointOf = pointOf;
  private readonly tapped = signal<Target>('sacola');
  /** The button whose add runs. */
  protected readonly adding = computed(() => (this.purchase.loading() ? this.tapped() : undefined));

  private wasLeft = false;

  constructor(
    protected readonly purchase: ProductPurchase,
    private readonly actions: ProductActions,
    private readonly center: DistributionCenter,
    protected readonly offers: ProductOffers,
    private readonly offerRequests: OfferRequestsService,
    private readonly priceVariationService: PriceVariationService,
    private readonly sellerPrice: SellerPriceService,
    private readonly modalController: ModalController,
    private readonly taptic: HapticsService,
    private readonly toast: ToastService,
  ) {
    actions.enter(rules);
  }

  ionViewWillEnter(): void {
    this.actions.enter(rules);
    if (this.wasLeft) this.offers.address.reload();
  }

  /** The page lives on while an address is added. */
  ionViewDidLeave(): void {
    this.wasLeft = true;
  }

  protected async openListAddress(): Promise<void> {
    this.taptic.notification('success');
    const { ListAddressModal } = await import('../../location/list-address/list-address.modal');
    const answer = await ListAddressModal.open(this.modalController, {
      telaAtual: 'salesforce-product-detail',
      marketId: this.purchase.product().market,
    });
    if (answer?.address) this.offers.selectAddress(answer.address);
  }

  protected async priceVariation(): Promise<void> {
    const product = this.purchase.asInCart();
    const isChanged = await this.sellerPrice.priceVariation(product, undefined, this.purchase.wantedLine());
    if (isChanged) await this.priceVariationService.setCustomProductId(this.purchase.product().id);
  }

  /** What the distribution centre offers is bought only with its own button. */
  protected async addWithoutCenter(target: Target): Promise<void> {
    if (this.adding()) return;
    this.center.distributionCenterProduct.set(undefined);
    await this.addToCart(target);
  }

  protected async addToCart(target: Target): Promise<void> {
    const offer = this.offers.offer();
    const model = this.purchase.referenceSelected();
    if (!offer || this.adding()) return;
    this.tapped.set(target);
    await this.actions.addToCart({
      ...this.offerRequests.requestsFor(offer, model),
      leave: () => this.navigate(target),
    });
  }

  /** After an add with its target, from the back button without any. */
  protected navigate(target?: Target): Promise<void> {
    const { opener, marketId } = this.purchase;
    const { result_all_search } = opener as Partial<Record<string, string>>;
    const toOpener =
      wayToList(opener, marketId) ?? wayToStore({ result_all_search }, marketId, { added: !!target });
    if (toOpener) return this.actions.leave(toOpener);
    if (target === 'carrinho') {
      void this.toast.customToast('successToast', 'Item adicionado no carrinho', 'top', 3000);
      return this.actions.leave({
        commands: ['/tabs/market/cart-detail', marketId],
        direction: 'forward',
        queryParams: { tela: 'dover-eletro' },
      });
    }
    void this.priceVariationService.setCustomProductId(this.purchase.product().id);
    // After a new address, one step back would lead to the address pages.
    const toStore: WayOut = { commands: ['/tabs/market/market-detail', marketId], direction: 'back' };
    return this.actions.leave(this.wasLeft ? toStore : undefined);
  }
}
