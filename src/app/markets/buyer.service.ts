import { computed, Injectable, signal } from '@angular/core';
import { filter } from 'rxjs';
import { UserService } from '../account/user.service';
import { StorageService } from '../device/storage.service';
import type { StoredKey } from '../device/stored-keys';
import { dropped, PersonalDataService, signOuts } from '../shell/core/personal-data.service';
import { type Buyer, buyerOf, type StoredBuyer } from './buyer';
import type { Market } from './market.model';
import { MarketService } from './market.service';
import { VisitService } from './visit.service';

const nobody: StoredBuyer = { user: null, profile: null, customer: null, singleSale: false };
const keys: StoredKey[] = ['user', 'externalProfile', 'customer', 'vendaAvulsa'];

/** Knows who buys where: whose prices are shown, and whose carts are filled. */
@Injectable({ providedIn: 'root' })
export class BuyerService {
  private readonly market = signal<Market | null>(null);
  private readonly stored = this.personalData.keptSignal(nobody);

  /** To show. It follows the phone's store a moment later, so what is sent asks `current`. */
  readonly buyer = computed(() => buyerOf(this.market(), this.stored()));

  constructor(
    private readonly userService: UserService,
    private readonly marketService: MarketService,
    private readonly personalData: PersonalDataService,
    storage: StorageService,
    visits: VisitService,
  ) {
    marketService.marketChanged.subscribe((market) => this.market.set(market));
    // With his store comes its customer, whom the phone's store would tell a moment later.
    visits.visit$.subscribe((visit) => {
      const { customer = null, singleSale = false } = visit ?? {};
      this.publish({ ...this.stored(), customer, singleSale });
    });
    storage.changing$.pipe(filter((key) => keys.includes(key))).subscribe(() => void this.current());
    void this.current();
  }

  /** The buyer of this very moment, whatever changes before the answer. `buyer` has caught up by then. */
  async current(): Promise<Buyer> {
    const before = signOuts();
    const market = this.marketService.currentMarket;
    const [user, profile, customer, singleSale] = await Promise.all([
      this.userService.getCurrentUser(),
      this.userService.getUserExternalProfileStorage(),
      this.userService.getCustomerStorage(),
      this.marketService.getStorageVendaAvulsa(),
    ]);
    if (signOuts() !== before) return dropped();
    const stored = { user, profile, customer, singleSale: !!singleSale };
    this.publish(stored);
    return buyerOf(market, stored);
  }

  /** Every card on the screen works its price out again when this changes. */
  private publish(stored: StoredBuyer): void {
    if (JSON.stringify(stored) !== JSON.stringify(this.stored())) this.stored.set(stored);
  }
}
