import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input, type OnInit, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ModalController } from '@ionic/angular/modal-controller';
import { addIcons } from 'ionicons';
import { briefcaseOutline, close, homeOutline, locateOutline, locationOutline } from 'ionicons/icons';
import { noConnection, type TransportFailure } from '../../device/http-transport.service';
import { AddressService } from '../../location/address.service';
import type { Address } from '../../location/location.model';
import { LoadingService } from '../../shell/core/loading.service';
import { openModal } from '../../shell/core/open-modal';
import { ToastService } from '../../shell/core/toast.service';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import type { MarketId } from '../market.model';
import { MarketService } from '../market.service';
import { addressLine } from './address-line';
import { splitAddresses } from './split-addresses';

addIcons({ briefcaseOutline, close, homeOutline, locateOutline, locationOutline });

export type MarketAddressChoice =
  /** A distribution centre serves the address. */
  | { action: 'detail'; address: Address }
  | { action: 'no-service-region' }
  | { action: 'new-address'; isCurrentLocation?: true };

const icons: Record<string, string | undefined> = { Casa: 'home-outline', Trabalho: 'briefcase-outline' };

const notServed = '{"Error":"Não existe CDs disponíveis para o endereço informado."}';

/** Asks where a store that is served by distribution centres shall deliver. */
@Component({
  selector: 'vendaro-market-address-modal',
  imports: [ButtonComponent, ButtonEmptyComponent, IonIcon, NgTemplateOutlet],
  templateUrl: './market-address.modal.html',
  styleUrl: './market-address.modal.scss',
})
export class MarketAddressModal implements OnInit {
  readonly marketId = input.required<MarketId>();
  private readonly addresses = toSignal(this.addressService.currentAddressList, { requireSync: true });
  protected readonly address = computed(() => splitAddresses(this.addresses()));
  protected readonly isChangingAddress = signal(false);
  protected readonly line = addressLine;

  constructor(
    private readonly addressService: AddressService,
    private readonly marketService: MarketService,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
  ) {}

  static open(modals: ModalController, marketId: MarketId): Promise<MarketAddressChoice | undefined> {
    return openModal(modals, {
      component: MarketAddressModal,
      componentProps: { marketId },
      cssClass: ['v-sheet', 'market-address-modal'],
    });
  }

  ngOnInit(): void {
    // Without the list there is still a new address to add.
    if (!this.addresses().length) this.addressService.get().catch(() => undefined);
  }

  protected icon(nickname: string | null): string {
    return icons[nickname ?? ''] ?? 'locate-outline';
  }

  protected async choose(address: Address): Promise<void> {
    const served = await this.loading.during(() => this.isServed(address), 'Carregando ...');
    if (served === undefined) return;
    await this.close(served ? { action: 'detail', address } : { action: 'no-service-region' });
  }

  protected async close(choice?: MarketAddressChoice): Promise<void> {
    await this.modalController.dismiss(choice);
  }

  /** Undefined when the server doesn't say. */
  private async isServed({ city, state }: Address): Promise<boolean | undefined> {
    try {
      await this.marketService.getExternalProducts(this.marketId(), city, state);
      return true;
    } catch (reason) {
      const { status, error } = reason as TransportFailure;
      if (error === notServed) return false;
      // A lost connection was told already.
      if (status !== noConnection)
        void this.toast.customToast('errorToast', 'Ops! Algo deu errado, tente novamente!');
      return undefined;
    }
  }
}
