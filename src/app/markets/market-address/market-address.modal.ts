import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input, type OnInit, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { failureOf } from '../../shell/core/http-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { addIcons } from 'ionicons';
import { briefcaseOutline, close, homeOutline, locateOutline, locationOutline } from 'ionicons/icons';
import { type Point, PositionService } from '../../device/position.service';
import { joined } from '../../location/address-lines';
import { AddressTextComponent } from '../../location/address-text.component';
import { AddressService } from '../../location/address.service';
import { CurrentLocationService } from '../../location/current-location.service';
import { devicePlace } from '../../location/device-place';
import type { Address } from '../../location/location.model';
import { nicknameIcon } from '../../location/nickname-icon';
import { positionFailureText } from '../../location/position-failure-text';
import { AlertsService } from '../../shell/core/alerts.service';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { openModal } from '../../shell/core/open-modal';
import { ToastService } from '../../shell/core/toast.service';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import type { MarketId } from '../market.model';
import { MarketService } from '../market.service';
import { splitAddresses } from './split-addresses';

addIcons({ briefcaseOutline, close, homeOutline, locateOutline, locationOutline });

export type MarketAddressChoice =
  /** A distribution centre serves the address. */
  | { action: 'detail'; address: Address }
  | { action: 'no-service-region' }
  | { action: 'new-address'; isCurrentLocation?: true };

const notServed = '{"Error":"Não existe CDs disponíveis para o endereço informado."}';

/** Asks where a store that is served by distribution centres shall deliver. */
@Component({
  selector: 'vendaro-market-address-modal',
  imports: [
    AddressTextComponent,
    ButtonComponent,
    ButtonEmptyComponent,
    IonIcon,
    LoadFailedComponent,
    NgTemplateOutlet,
  ],
  templateUrl: './market-address.modal.html',
  styles: '.v-label { margin: var(--v-2) 0 calc(-1 * var(--v-1)); }',
})
export class MarketAddressModal implements OnInit {
  readonly marketId = input.required<MarketId>();

  private readonly addresses = toSignal(this.addressService.currentAddressList, { requireSync: true });
  protected readonly address = computed(() => splitAddresses(this.addresses()));
  protected readonly failed = signal(false);
  protected readonly isChangingAddress = signal(false);
  /** The street in which the phone is, once it is known. */
  protected readonly currentLocation = signal('');
  protected readonly icon = nicknameIcon;
  private asking = false;

  constructor(
    private readonly addressService: AddressService,
    private readonly marketService: MarketService,
    private readonly locations: CurrentLocationService,
    private readonly position: PositionService,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly alertsService: AlertsService,
  ) {}

  static open(modals: ModalController, marketId: MarketId): Promise<MarketAddressChoice | undefined> {
    return openModal(modals, {
      component: MarketAddressModal,
      componentProps: { marketId },
      cssClass: ['v-sheet', 'market-address-modal'],
    });
  }

  ngOnInit(): void {
    if (!this.addresses().length) void this.loadAddresses();
    void this.findPosition();
  }

  protected async loadAddresses(): Promise<void> {
    this.failed.set(false);
    const list = await this.addressService.get().catch(logFailure('Addresses'));
    this.failed.set(!list);
  }

  protected async choose(address: Address): Promise<void> {
    if (this.asking) return;
    this.asking = true;
    const served = await this.loading
      .during(() => this.isServed(address), 'Carregando ...')
      .finally(() => (this.asking = false));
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
      const { text, unanswered } = failureOf(reason);
      if (text === notServed) return false;
      // A lost connection was told already.
      if (!unanswered) {
        void this.toast.customToast('errorToast', 'Ops! Algo deu errado, tente novamente!');
      }
      return undefined;
    }
  }

  private async findPosition(): Promise<void> {
    if ((await this.position.isLocationEnabled()) && !(await this.position.isLocationAuthorized())) {
      return this.offerSettings();
    }
    let point: Point;
    try {
      // Where the phone's location is off, the phone itself offers to switch it on.
      point = await this.position.currentPosition();
    } catch (reason) {
      const text = positionFailureText(reason);
      if (text) void this.alertsService.showToast(text);
      return;
    }
    const places = await this.locations.getAddresFromCoordinates(point.lat, point.lng).catch(() => []);
    const place = places.map((found) => devicePlace(found, point)).find(({ street }) => street);
    if (place) this.currentLocation.set(joined([place.street, place.number, place.district], ', '));
  }

  private async offerSettings(): Promise<void> {
    const { LocationSwitchConfirmationModal } =
      await import('../../location/location-switch-confirmation/location-switch-confirmation.modal');
    const answer = await LocationSwitchConfirmationModal.open(this.modalController);
    if (answer?.action !== 'confirm') return;
    await this.close();
    await this.position.openLocationSettings();
  }
}
