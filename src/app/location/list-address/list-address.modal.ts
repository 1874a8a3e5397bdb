/*
 * Presents the addresses that the service returns for one store and resolves the opener's promise
 * with the answer. `open` hands its properties to the inputs; the store's id feeds a resource that
 * loads the list, and `linesOf` turns each record into lines of text. A choice goes back through
 * `close`, while `addAddress` navigates to another page and carries the inputs along as query
 * parameters.
 */
import { Component, input, resource } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import type { MarketId } from '../../markets/market.model';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { waitedFor } from '../../shell/core/waited-for';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { areaLine, joined, streetLine } from '../address-lines';
import { AddressService } from '../address.service';
import type { Address } from '../location.model';

/** The store that delivers, and what leads back to the asking screen after a new address. */
interface ListAddressInputs {
  marketId: MarketId;
  cartId?: number | string;
  exchangeProduct?: string;
  /** The screen that asks, unless it is the checkout. */
  telaAtual?: string;
}

/** Lets a checkout's customer pick a delivery address, or leave to add one. */
@Component({
  selector: 'vendaro-list-address-modal',
  imports: [
    BackArrowComponent,
    ButtonComponent,
    IonContent,
    IonFooter,
    IonHeader,
    IonSkeletonText,
    IonTitle,
    IonToolbar,
    LoadFailedComponent,
  ],
  templateUrl: './list-address.modal.html',
  styleUrl: './list-address.modal.scss',
})
export class ListAddressModal {
  readonly marketId = input.required<MarketId>();
  readonly cartId = input<number | string>();
  readonly exchangeProduct = input<string>();
  /**
   * The default stands when the opener leaves `telaAtual` out, so the next page then receives
   * 'checkout'.
   */
  readonly telaAtual = input('checkout');
  protected readonly addressList = resource({
    // The id is read here as a signal, so a new store starts a new load. The loader takes the id
    // from `params`, which keeps a request tied to the id that started it.
    params: () => this.marketId(),
    loader: ({ params: marketId }) => waitedFor(this.addressService.get(marketId)),
  });

  constructor(
    private readonly addressService: AddressService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  /** Only an answer with an `address` changes the one that the opener has. */
  static open(
    modals: ModalController,
    componentProps: ListAddressInputs,
  ): Promise<{ address?: Address } | undefined> {
    return openModal(modals, { component: ListAddressModal, componentProps: { ...componentProps } });
  }

  /** The address in three lines, of which the first names it. */
  protected linesOf(address: Address): (string | null)[] {
    const street = streetLine(address);
    const area = areaLine(address);
    // With the nickname 'Casa', the lines are 'Casa', then street and area joined by ' - ', then
    // the complement. With a null or empty nickname, street and area take a line each. There are
    // three entries either way, and a missing complement stays as null, so the reader has to cope
    // with an empty line.
    return address.nickname
      ? [address.nickname, joined([street, area], ' - '), address.complement]
      : [street, area, address.complement];
  }

  protected async addAddress(): Promise<void> {
    // `cartId` and `exchangeProduct` may be undefined; the Angular router leaves such parameters
    // out of the URL.
    const queryParams = {
      telaAtual: this.telaAtual(),
      marketId: this.marketId(),
      cartId: this.cartId(),
      exchangeProduct: this.exchangeProduct(),
    };
    await this.navController.navigateForward(['/tabs/profile/add-address-maps'], { queryParams });
  }

  /**
   * An empty record closes the modal without a choice, which the opener must treat like undefined.
   */
  protected async close(answer: { address?: Address }): Promise<void> {
    await this.modalController.dismiss(answer);
  }
}
