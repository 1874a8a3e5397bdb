import { Component, computed, signal } from '@angular/core';
import type { ViewDidLeave, ViewWillEnter } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ModalController } from '../../shell/core/modal-controller';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { chevronBackOutline } from 'ionicons/icons';
import { type Point, PositionFailure, PositionService } from '../../device/position.service';
import type { Market, MarketCategory } from '../market.model';
import { MarketService } from '../market.service';
import { logFailure } from '../../shell/core/log-failure';
import { defaultPoint } from '../../location/default-point';
import { MapComponent, type MapPlace } from '../../location/map.component';

addIcons({ chevronBackOutline });

const everything = 'Tudo';

/** The stores around the customer on a map. */
@Component({
  selector: 'vendaro-borcelo-go',
  imports: [IonContent, IonIcon, MapComponent],
  templateUrl: './borcelo-go.page.html',
  styleUrl: './borcelo-go.page.scss',
})
export class BorceloGoPage implements ViewWillEnter, ViewDidLeave {
  protected readonly marketCategories = signal<MarketCategory[]>([]);
  /** "Tudo", or the position of the chosen category as text. */
  protected readonly selectedIndex = signal(everything);
  protected readonly currentLocation = signal<Point | undefined>(undefined);
  protected readonly shown = signal(false);
  protected readonly loading = signal(false);
  protected readonly locationOff = signal(false);

  private readonly markets = signal<Market[]>([]);
  protected readonly places = computed(() => {
    const category = this.marketCategories()[Number(this.selectedIndex())]?.category_id;
    return this.markets()
      .filter(({ category_id }) => !category || category_id === category)
      .flatMap((market) => {
        const { lat, lng } = market.location ?? {};
        return lat && lng ? [{ name: market.company_name, point: { lat, lng }, market }] : [];
      });
  });

  constructor(
    private readonly marketService: MarketService,
    private readonly position: PositionService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {
    void this.load();
  }

  ionViewWillEnter(): void {
    this.shown.set(true);
  }

  ionViewDidLeave(): void {
    this.shown.set(false);
  }

  protected async exit(): Promise<void> {
    await this.navController.navigateRoot('/tabs/menu');
  }

  protected async infoMarketPlace(place: MapPlace): Promise<void> {
    const found = this.places().find((one) => one === place);
    if (!found) return;
    const { MarkerMarketModal } = await import('./marker-market.modal');
    const action = await MarkerMarketModal.open(this.modalController, found.market);
    if (action !== 'route') return;
    const { OpenMapModal } = await import('./open-map.modal');
    await OpenMapModal.open(this.modalController, found.point);
  }

  private async load(): Promise<void> {
    const categories = await this.marketService.getCategories().catch(logFailure('Kinds of store'));
    if (!categories) return;
    this.marketCategories.set(categories);
    this.loading.set(true);
    const point = await this.readPosition();
    this.currentLocation.set(point);
    this.loading.set(false);
    const markets = await this.marketService.getNearby(point.lat, point.lng).catch(logFailure('Stores'));
    this.markets.set(markets ?? []);
  }

  private async readPosition(): Promise<Point> {
    try {
      return await this.position.currentPosition();
    } catch (reason) {
      const { code } = reason as { code: PositionFailure };
      this.locationOff.set(code === PositionFailure.refused || code === PositionFailure.unavailable);
      return defaultPoint;
    }
  }
}
