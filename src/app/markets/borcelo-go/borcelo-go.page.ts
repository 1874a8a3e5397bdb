/*
 * Shows the stores near the customer on a map and leads from a tapped marker into the store or to
 * a route. Three resources run in a chain: the categories, then the position, then the stores
 * around that point. `places` narrows these to the chosen category. The two modals are loaded when
 * needed, and the first one's answer decides what happens next.
 */
import { Component, computed, resource, signal } from '@angular/core';
import type { ViewDidLeave, ViewWillEnter } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { chevronBackOutline } from 'ionicons/icons';
import { type Point, PositionFailure, PositionService } from '../../device/position.service';
import { defaultPoint } from '../../location/default-point';
import { MapComponent, type MapPlace } from '../../location/map.component';
import { ModalController } from '../../shell/core/modal-controller';
import { valueOf } from '../../shell/core/read-value';
import { waitedFor } from '../../shell/core/waited-for';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { MovingPictureComponent } from '../../shell/widgets/moving-picture.component';
import { MarketDirectoryService } from '../market-directory.service';
import type { Market } from '../market.model';
import { OpenMarketService } from '../open-market.service';

addIcons({ chevronBackOutline });

const everything = 'Tudo';

/**
 * Carries the store along with its marker, so that a tap needs no look-up by name.
 */
interface StorePlace extends MapPlace {
  market: Market;
}

/** The stores around the customer on a map. No screen leads here. */
@Component({
  selector: 'vendaro-borcelo-go',
  imports: [IonContent, IonIcon, LoadFailedComponent, MapComponent, MovingPictureComponent],
  templateUrl: './borcelo-go.page.html',
  styleUrls: ['../../location/map-back.scss', './borcelo-go.page.scss'],
})
export class BorceloGoPage implements ViewWillEnter, ViewDidLeave {
  protected readonly marketCategories = resource({
    loader: () => waitedFor(this.marketDirectory.getCategories()),
  });
  protected readonly categories = computed(() => valueOf(this.marketCategories) ?? []);
  /** "Tudo", or the position of the chosen category as text. */
  protected readonly selectedIndex = signal(everything);
  /** Nobody is asked for his position for a map that can't be shown. */
  protected readonly currentLocation = resource({
    // A resource whose params are undefined stays idle. The `|| undefined` turns the false of
    // `hasValue` into that waiting; a plain false would start the loader.
    params: () => this.marketCategories.hasValue() || undefined,
    loader: () => this.readPosition(),
  });
  /**
   * True from entering to leaving. Ionic may keep a page alive after it was left, so being created
   * doesn't mean being on the screen.
   */
  protected readonly shown = signal(false);

  protected readonly markets = resource({
    // Undefined until the position is settled. A failed look-up yields the default point, so the
    // stores are read then too.
    params: () => this.currentLocation.value()?.point,
    loader: ({ params: { lat, lng } }) => waitedFor(this.marketDirectory.getNearby(lat, lng)),
  });
  /**
   * With "0" chosen, only stores with the first category's `category_id` stay.
   */
  protected readonly places = computed(() => {
    const markets = valueOf(this.markets) ?? [];
    // "Tudo" is no number, and finds no category.
    const category = this.categories()[Number(this.selectedIndex())]?.category_id;
    const places: StorePlace[] = [];
    for (const market of markets) {
      const { lat, lng } = market.location ?? {};
      const isShown = !category || market.category_id === category;
      // A store without a location gets no marker, and a coordinate of 0 counts as missing.
      if (isShown && lat && lng) places.push({ name: market.company_name, point: { lat, lng }, market });
    }
    return places;
  });

  constructor(
    private readonly marketDirectory: MarketDirectoryService,
    private readonly openMarket: OpenMarketService,
    private readonly position: PositionService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  ionViewWillEnter(): void {
    this.shown.set(true);
  }

  ionViewDidLeave(): void {
    this.shown.set(false);
  }

  protected readAgain(): void {
    // Failed categories hold up the whole chain, so they are read first and the rest follows by
    // itself. Otherwise the stores are read again around the point already found.
    if (this.marketCategories.error()) this.marketCategories.reload();
    else this.markets.reload();
  }

  /**
   * Makes the menu the new root instead of going back, so it doesn't depend on an earlier page.
   */
  protected async exit(): Promise<void> {
    await this.navController.navigateRoot('/tabs/menu');
  }

  protected async showStore(place: MapPlace): Promise<void> {
    // Compares by identity. `places` builds new objects whenever it is worked out, so a marker
    // from an earlier list isn't found and the tap does nothing.
    const found = this.places().find((one) => one === place);
    if (!found) return;
    const { MarkerMarketModal } = await import('./marker-market.modal');
    const action = await MarkerMarketModal.open(this.modalController, found.market);
    if (action === 'enter') await this.openMarket.open(found.market);
    // Past this line only "route" goes on. An entered store ends here, and so does a sheet closed
    // without a choice.
    if (action !== 'route') return;
    const { OpenMapModal } = await import('./open-map.modal');
    await OpenMapModal.open(this.modalController, found.point);
  }

  /**
   * Turns a failed look-up into the default point instead of an error, which would stop the chain
   * before the stores. `off` tells a refused or unavailable position apart from other failures,
   * which use the same point but leave it false.
   */
  private async readPosition(): Promise<{ point: Point; off: boolean }> {
    try {
      return { point: await waitedFor(this.position.currentPosition()), off: false };
    } catch (reason) {
      const { code } = reason as { code?: PositionFailure };
      const isOff = code === PositionFailure.refused || code === PositionFailure.unavailable;
      return { point: defaultPoint, off: isOff };
    }
  }
}
