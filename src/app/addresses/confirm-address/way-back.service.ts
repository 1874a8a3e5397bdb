import { Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import type { Cart } from '../../cart/cart.model';
import { CartService } from '../../cart/cart.service';
import { AddressService } from '../../location/address.service';
import type { Address } from '../../location/location.model';
import { MarketService } from '../../markets/market.service';
import { storePage } from '../../markets/store-page';
import { logFailure } from '../../shell/core/log-failure';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { waitedFor } from '../../shell/core/waited-for';
import { type AddressRoad, afterAdding, afterEditing, type Destination } from '../address-road';

type AddressId = Address['id'] | string;

/** Leads the customer from a saved address back to the screen that asked for it, which then knows the address. */
@Injectable({ providedIn: 'root' })
export class WayBackService {
  constructor(
    private readonly addressService: AddressService,
    private readonly cartService: CartService,
    private readonly marketService: MarketService,
    private readonly navController: NavController,
    private readonly router: Router,
  ) {}

  /** Without the saved record, the screen chooses among the addresses as it would on its own. */
  async afterAdding(address: Address | null, road: AddressRoad): Promise<void> {
    this.tellOthers(address, road);
    if (await this.addressService.getAddingAddressFromMarketList()) return this.reopenChooser(road);
    return this.openElectronics(address?.id, road) ?? this.open(afterAdding(road));
  }

  async afterEditing(addressId: string, road: AddressRoad): Promise<void> {
    this.tellOthers(addressId, road);
    return this.openElectronics(addressId, road) ?? this.open(afterEditing(road));
  }

  /** The address is saved, whatever becomes of reading the list again: each screen reads it itself when it must. */
  private tellOthers(address: Address | string | null, { telaAtual, marketId }: AddressRoad): void {
    const fromCheckout = telaAtual === 'checkout';
    const reading =
      fromCheckout && address
        ? this.addressService.checkoutAddressUpdate(marketId, address)
        : this.addressService.get(marketId);
    reading.catch(logFailure('Addresses'));
  }

  /** The location line of the market page finds the note, and opens the chooser with the new address. */
  private reopenChooser({ marketId }: AddressRoad): Promise<void> {
    this.addressService.removeAddingAddressFromMarketList();
    this.addressService.setShowModalAddresListStorage(true);
    return this.open({ url: '/tabs/market', queryParams: { addressAdded: true, marketId } });
  }

  /** Undefined for who came from elsewhere. */
  private openElectronics(addressId: AddressId | undefined, road: AddressRoad): Promise<void> | undefined {
    if (road.telaAtual === 'salesforce-product-detail') return this.openElectronicsProduct(road);
    if (road.telaAtual === 'checkout-dover-eletro') return this.openElectronicsCheckout(addressId, road);
    return undefined;
  }

  private async openElectronicsProduct(road: AddressRoad): Promise<void> {
    const carts = await this.getCarts(road);
    await this.leaveProfile();
    const cart = JSON.stringify(carts.map(({ id }) => ({ id })));
    const queryParams = { dover: true, cart, cart_id: carts[0]?.id ?? '' };
    // The road names the seller of the product, the page's address the store that shows it.
    const marketId = this.marketService.currentMarket?.id ?? road.marketId ?? '';
    await this.navController.navigateForward(storePage('product-dover-eletro', marketId), { queryParams });
  }

  private async openElectronicsCheckout(addressId: AddressId | undefined, road: AddressRoad): Promise<void> {
    const [cart] = await this.getCarts(road);
    if (cart) {
      return this.reopenCheckout({
        url: `/tabs/market/checkout-dover-eletro/${road.marketId}/cart/${cart.id}`,
        queryParams: { addressAdded: addressId },
      });
    }
    // Somebody emptied the cart meanwhile: its page says so.
    await this.leaveProfile();
    return this.open({ url: `/tabs/market/cart-detail/${road.marketId}` });
  }

  /** Fails also for a customer who goes elsewhere meanwhile: nothing leads him back then. */
  private async getCarts({ marketId }: AddressRoad): Promise<Cart[]> {
    const isHere = pageOfTap(this.router);
    const onlyMain = !!this.marketService.currentMarket?.is_market_place_main;
    const carts = await waitedFor(this.cartService.get(marketId ?? '', { force: true, onlyMain }));
    if (!isHere()) throw new Error('The customer has gone elsewhere');
    return carts;
  }

  /** It takes the place of the checkout that was left, which the way back would else meet a second time. */
  private async reopenCheckout({ url, queryParams }: Destination): Promise<void> {
    await this.leaveProfile();
    await this.navController.navigateRoot([url], { queryParams });
  }

  private async leaveProfile(): Promise<void> {
    await this.navController.navigateRoot('/tabs/profile', { animated: false });
  }

  private async open({ url, queryParams }: Destination): Promise<void> {
    if (url.startsWith('/tabs/market/checkout/')) return this.reopenCheckout({ url });
    await this.navController.navigateForward([url], { queryParams });
  }
}
