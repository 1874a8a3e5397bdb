import { Component, computed, effect, resource, signal, untracked } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import type { ViewWillEnter } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { joined, streetLine } from '../../location/address-lines';
import { AddressService } from '../../location/address.service';
import type { Address } from '../../location/location.model';
import { pointOf } from '../../location/point-of';
import { MarketService } from '../../markets/market.service';
import { AlertsService } from '../../shell/core/alerts.service';
import { LoadingService } from '../../shell/core/loading.service';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { valueOf } from '../../shell/core/read-value';
import { ToastService } from '../../shell/core/toast.service';
import { waitedFor } from '../../shell/core/waited-for';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { ConfirmModal } from '../../shell/widgets/confirm.modal';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { type AddressRoad, checkoutPath, roadOf } from '../address-road';
import { refusalText } from '../refusal-text';
import { AddressCardComponent } from './address-card.component';

const waitingTexts = { editar: 'Editando Endereço...', excluir: 'Excluindo Endereço...' };

/** The customer's delivery addresses: the principal one on top, and what can be done with each. */
@Component({
  selector: 'vendaro-my-addresses',
  imports: [
    BackArrowComponent,
    AddressCardComponent,
    ButtonComponent,
    IonContent,
    IonFooter,
    IonHeader,
    IonSkeletonText,
    IonTitle,
    IonToolbar,
    LoadFailedComponent,
  ],
  templateUrl: './my-addresses.page.html',
  styleUrl: './my-addresses.page.scss',
})
export class MyAddressesPage implements ViewWillEnter {
  // Read once: when the customer comes back from adding an address, the URL no longer says this.
  private readonly road = roadOf(this.route.snapshot.queryParams);
  /** A tap on an address chooses it and leaves the page. No screen asks for it yet. */
  protected readonly selectable = this.route.snapshot.queryParams['selectable'] === 'true';
  /** No screen opens the page so yet: checkouts let their customers choose in `ListAddressModal`. */
  protected readonly fromCheckout = this.road.telaAtual === 'checkout';

  /**
   * A new object for each visit to the page, which stays alive in between. Each visit reads the addresses anew, behind
   * placeholders: somebody else may have signed in since the last one.
   */
  private readonly visit = signal<object | undefined>(undefined);
  protected readonly addresses = resource({
    // After each change there are placeholders as well, so that no tap meets an address that is gone.
    params: () => {
      const visit = this.visit();
      return visit && { visit, change: this.addressService.changes() };
    },
    loader: () => waitedFor(this.addressService.get()),
  });
  private readonly all = computed(() => valueOf(this.addresses)?.results ?? []);
  protected readonly addressDefault = computed(() => this.all().find((address) => address.default));
  protected readonly others = computed(() =>
    this.all().filter((address) => address !== this.addressDefault()),
  );
  protected readonly selectedId = signal<Address['id'] | undefined>(undefined);
  private readonly changing = oneAtATime();

  constructor(
    private readonly route: ActivatedRoute,
    private readonly router: Router,
    private readonly addressService: AddressService,
    private readonly marketService: MarketService,
    private readonly navController: NavController,
    private readonly modalController: ModalController,
    private readonly alertsService: AlertsService,
    private readonly toast: ToastService,
    private readonly loading: LoadingService,
  ) {
    effect(() => {
      const principal = this.addressDefault();
      if (principal) untracked(() => this.select(principal));
    });
  }

  ionViewWillEnter(): void {
    this.visit.set({});
  }

  ionViewDidLeave(): void {
    this.visit.set(undefined);
  }

  protected async goBack(): Promise<void> {
    // No screen opens the page with "novoUsuario" yet.
    if (this.road.telaAtual === 'novoUsuario') await this.navController.navigateRoot('/tabs/profile');
    // Not just one page back: that may be the form of the address that was added last.
    else await this.navController.navigateBack(this.checkoutUrl() ?? '/tabs/profile');
  }

  protected async addAddress(): Promise<void> {
    const { telaAtual, cartId } = this.road;
    const queryParams = { telaAtual, cartId, marketId: this.fromCheckout ? this.marketId() : undefined };
    await this.navController.navigateForward(['/tabs/profile/add-address-maps'], { queryParams });
  }

  protected async choose(address: Address): Promise<void> {
    this.select(address);
    if (!this.selectable) return;
    if (address.within_range?.allowed === false) {
      void this.alertsService.showToast('Atenção! O endereço ultrapassa a distância de entrega.');
    }
    await this.goBack();
  }

  protected async openMenu(address: Address): Promise<void> {
    const { AddressMenuModal } = await import('./address-menu.modal');
    const choice = await AddressMenuModal.open(this.modalController, address);
    if (choice?.action === 'makeDefault') await this.makeDefault(address);
    if (choice?.action === 'edit') await this.edit(address);
    if (choice?.action === 'delete') await this.deleteAddress(address);
  }

  private marketId(): AddressRoad['marketId'] {
    return this.marketService.currentMarket?.id ?? this.road.marketId;
  }

  /** The checkout that asked for an address. */
  private checkoutUrl(): string | undefined {
    return this.fromCheckout ? checkoutPath({ ...this.road, marketId: this.marketId() }) : undefined;
  }

  private select(address: Address): void {
    this.selectedId.set(address.id);
    this.addressService.selectAddress(address);
  }

  private async makeDefault(address: Address): Promise<void> {
    const isHere = pageOfTap(this.router);
    const update = () => this.addressService.update(address.id, { ...address, default: true });
    const isChanged = await this.change(update, 'editar');
    // On this page, the list itself shows which address is the principal one now.
    if (isChanged && !isHere()) {
      await this.toast.customToast('successToast', 'Endereço editado com sucesso!', 'top', 3000);
    }
  }

  private async edit(address: Address): Promise<void> {
    const { AddressConfirmationModal } = await import('../address-confirmation/address-confirmation.modal');
    const answer = await AddressConfirmationModal.open(this.modalController, { address, edit: true });
    if (!answer) return;
    const queryParams = {
      isCurrentLocation: false, // the next page doesn't read it
      isEdit: true,
      addressId: address.id,
      selectedNumber: answer.number,
      streetName: address.thoroughfare,
      place_id: address.place_id,
      ...pointOf(address),
      telaAtual: this.road.telaAtual === 'endereco' ? 'endereco' : 'checkout',
      marketId: this.road.marketId,
      cartId: this.road.cartId,
    };
    await this.navController.navigateForward(['/tabs/profile/confirm-location'], { queryParams });
  }

  private async deleteAddress(address: Address): Promise<void> {
    const sure = await ConfirmModal.open(this.modalController, {
      name: 'vendaro-action-address-modal action-address-modal',
      heading: 'Tem certeza que deseja excluir este endereço?',
      text: joined([streetLine(address), address.city], ' - '),
      yes: 'EXCLUIR',
      no: 'CANCELAR',
      danger: true,
    });
    if (!sure) return;
    const deleted = await this.change(() => this.addressService.remove(address.id), 'excluir');
    if (deleted) {
      await this.toast.customToast('successToast', 'Endereço excluído com sucesso!', 'top', 3000);
    }
  }

  /** True once the server has changed the address. One change runs at a time. */
  private change(
    work: () => Promise<unknown>,
    action: keyof typeof waitingTexts,
  ): Promise<boolean | undefined> {
    return this.changing.run(async () => {
      try {
        await this.loading.untilAnswered(work, waitingTexts[action]);
        return true;
      } catch (reason) {
        // It may have been deleted on another phone.
        this.visit.update((visit) => visit && {});
        await this.alertsService.showToast(refusalText(reason, action));
        return false;
      }
    });
  }
}
