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
import {
  type AddressRoad,
  afterAdding,
  afterEditing,
  type Destination,
  isFromElectronics,
} from '../address-road';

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
    this.renewAddresses(address, road);
    if (await this.addressService.getAddingAddressFromMarketList()) return this.reopenChooser(road);
    if (isFromElectronics(road)) return this.openElectronics(address?.id, road);
    return this.open(afterAdding(road));
  }

  async afterEditing(addressId: string, road: AddressRoad): Promise<void> {
    this.renewAddresses(addressId, road);
    if (isFromElectronics(road)) return this.openElectronics(addressId, road);
    return this.open(afterEditing(road));
  }

  /** Nobody waits for the new list. The address is saved, and a screen that lacks the list reads it itself. */
  private renewAddresses(address: Address | string | null, { telaAtual, marketId }: AddressRoad): void {
    const isForCheckout = telaAtual === 'checkout' && !!address;
    const reading = isForCheckout
      ? this.addressService.checkoutAddressUpdate(marketId, address)
      : this.addressService.get(marketId);
    reading.catch(logFailure('Addresses'));
  }

  /** The location line of the market page finds this note, and opens the address chooser again. */
  private reopenChooser({ marketId }: AddressRoad): Promise<void> {
    this.addressService.setShowModalAddresListStorage(true);
    return this.open({ url: '/tabs/market', queryParams: { addressAdded: true, marketId } });
  }

  private openElectronics(addressId: AddressId | undefined, road: AddressRoad): Promise<void> {
    if (road.telaAtual === 'salesforce-product-detail') return this.openElectronicsProduct(road);
    return this.openElectronicsCheckout(addressId, road);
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
    // The cart was emptied meanwhile, perhaps on another phone: its page says so.
    await this.leaveProfile();
    return this.open({ url: `/tabs/market/cart-detail/${road.marketId}` });
  }

  /** Fails when the customer has gone elsewhere meanwhile, so that no later step leads him back. */
  private async getCarts({ marketId }: AddressRoad): Promise<Cart[]> {
    const isHere = pageOfTap(this.router);
    const onlyMain = !!this.marketService.currentMarket?.is_market_place_main;
    const carts = await waitedFor(this.cartService.get(marketId ?? '', { force: true, onlyMain }));
    if (!isHere()) throw new Error('The customer has gone elsewhere');
    return carts;
  }

  /** The new checkout replaces the one that the customer left: going back, he would else come to that, too. */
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
