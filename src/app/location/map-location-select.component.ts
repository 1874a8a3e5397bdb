import { afterNextRender, Component, computed, DestroyRef, ElementRef } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { chevronBackOutline, chevronDownOutline } from 'ionicons/icons';
import { of, switchMap } from 'rxjs';
import { joined } from './address-lines';
import { AddressService } from './address.service';
import { CurrentLocationService } from './current-location.service';
import { PlaceChoiceService } from './place-choice.service';

addIcons({ chevronBackOutline, chevronDownOutline });

/** The line in a page's header that says for which place the customer shops; a tap changes it. */
@Component({
  selector: 'orvo-map-location-select',
  imports: [IonIcon, IonSkeletonText],
  templateUrl: './map-location-select.component.html',
  styleUrl: './map-location-select.component.scss',
  host: { 'data-clarity-mask': 'true' },
})
export class MapLocationSelectComponent {
  /** Undefined until it is known, null when there is none. */
  protected readonly location = toSignal(
    this.locationService.marketLocationChange.pipe(
      switchMap((change) =>
        change ? of(change.newLocation) : this.locationService.getDefaultLocation(true),
      ),
    ),
  );
  protected readonly text = computed(() => {
    const location = this.location();
    if (!location) return '';
    return location.street
      ? joined([location.street, location.district], ', ')
      : joined([location.name ?? location.city, location.state], ', ');
  });

  constructor(
    private readonly locationService: CurrentLocationService,
    private readonly addressService: AddressService,
    protected readonly placeChoice: PlaceChoiceService,
    private readonly navController: NavController,
    host: ElementRef<HTMLElement>,
    destroyRef: DestroyRef,
  ) {
    // The page stays alive while the customer adds an address elsewhere, so it looks again whenever it shows.
    const comeBack = () => void this.comeBack();
    afterNextRender(() => {
      const page = host.nativeElement.closest('ion-router-outlet > *');
      page?.addEventListener('ionViewWillEnter', comeBack);
      destroyRef.onDestroy(() => page?.removeEventListener('ionViewWillEnter', comeBack));
      comeBack();
    });
  }

  protected goHome(): void {
    void this.navController.navigateForward('/tabs/menu');
  }

  /** A customer who left the chooser to add an address finds it open again. */
  private async comeBack(): Promise<void> {
    const [reopens, isAdding] = await Promise.all([
      this.addressService.getShowModalAddresListStorage(),
      this.addressService.getAddingAddressFromMarketList(),
    ]);
    if (reopens || isAdding) await this.placeChoice.ask();
  }
}
