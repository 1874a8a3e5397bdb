import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input, type OnInit, resource, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { briefcaseOutline, homeOutline, locateOutline, locationOutline } from 'ionicons/icons';
import { type Point, PositionService } from '../../device/position.service';
import { joined } from '../../location/address-lines';
import { AddressTextComponent } from '../../location/address-text.component';
import { AddressService } from '../../location/address.service';
import { CurrentLocationService } from '../../location/current-location.service';
import { devicePlace } from '../../location/device-place';
import type { Address } from '../../location/location.model';
import { nicknameIcon } from '../../location/nickname-icon';
import { offerSettings } from '../../location/offer-settings';
import { positionFailureText } from '../../location/position-failure-text';
import { AlertsService } from '../../shell/core/alerts.service';
import { failureOf } from '../../shell/core/http-failure';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { valueOf } from '../../shell/core/read-value';
import { somethingWentWrong, ToastService } from '../../shell/core/toast.service';
import { waitedFor } from '../../shell/core/waited-for';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { MarketTermsService } from '../market-terms.service';
import type { MarketId } from '../market.model';
import { splitAddresses } from './split-addresses';

addIcons({ briefcaseOutline, homeOutline, locateOutline, locationOutline });

export type MarketAddressChoice =
  /** A distribution centre serves the address. */
  | { action: 'detail'; address: Address }
  | { action: 'no-service-region' }
  | { action: 'new-address'; isCurrentLocation?: true };

/** In these words the server says that no distribution centre serves an address. */
const notServed = '{"Error":"Não existe CDs disponíveis para o endereço informado."}';

/** Asks where a store that is served by distribution centres shall deliver. */
@Component({
  selector: 'vendaro-market-address-modal',
  imports: [
    AddressTextComponent,
    ButtonComponent,
    ButtonEmptyComponent,
    IonIcon,
    IonSkeletonText,
    LoadFailedComponent,
    NgTemplateOutlet,
    SheetComponent,
  ],
  templateUrl: './market-address.modal.html',
  styles: `
    .v-label {
      margin: var(--v-2) 0 calc(-1 * var(--v-1));
    }
    ion-skeleton-text {
      height: 64px;
    }
  `,
})
export class MarketAddressModal implements OnInit {
  readonly marketId = input.required<MarketId>();

  protected readonly addresses = resource({
    loader: async () => {
      const known = this.addressService.addressList;
      return known.length ? known : (await waitedFor(this.addressService.get())).results;
    },
  });
  protected readonly address = computed(() => splitAddresses(valueOf(this.addresses) ?? []));
  protected readonly isChangingAddress = signal(false);
  /** The street in which the phone is, once it is known. */
  protected readonly currentLocation = signal('');
  protected readonly icon = nicknameIcon;
  private readonly asking = oneAtATime();

  constructor(
    private readonly addressService: AddressService,
    private readonly marketTerms: MarketTermsService,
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
      cssClass: 'market-address-modal',
    });
  }

  ngOnInit(): void {
    void this.findPosition();
  }

  protected async choose(address: Address): Promise<void> {
    const served = await this.asking.run(() => this.isServed(address));
    if (served === undefined) return;
    await this.close(served ? { action: 'detail', address } : { action: 'no-service-region' });
  }

  protected async close(choice?: MarketAddressChoice): Promise<void> {
    await this.modalController.dismiss(choice);
  }

  /** Undefined when the server doesn't say. */
  private async isServed({ city, state }: Address): Promise<boolean | undefined> {
    try {
      const ask = () => this.marketTerms.getExternalProducts(this.marketId(), city, state);
      await this.loading.during(ask, 'Carregando ...');
      return true;
    } catch (reason) {
      const { text, unanswered } = failureOf(reason);
      if (text === notServed) return false;
      if (unanswered) {
        void this.alertsService.showToast('Houve problemas com sua conexão, tente novamente mais tarde.');
      } else {
        void this.toast.customToast('errorToast', somethingWentWrong);
      }
      return undefined;
    }
  }

  private async findPosition(): Promise<void> {
    if (await this.position.isLocationRefused()) return this.leadToSettings();
    let point: Point;
    try {
      // The phone asks for the permission if it never has before, and offers to switch its location on.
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

  private async leadToSettings(): Promise<void> {
    if (!(await offerSettings(this.modalController))) return;
    await this.close();
    await this.position.openLocationSettings().catch(logFailure('Settings'));
  }
}
