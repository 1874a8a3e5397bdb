import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { HapticsService } from '../device/haptics.service';
import type { MarketId } from '../markets/market.model';
import { MarketService } from '../markets/market.service';
import { FirebaseService } from '../shell/core/firebase.service';
import { logFailure } from '../shell/core/log-failure';

/** What a tap on the cart bar or the header's cart does. */
@Injectable({ providedIn: 'root' })
export class CartOpenerService {
  constructor(
    private readonly marketService: MarketService,
    private readonly haptics: HapticsService,
    private readonly firebaseService: FirebaseService,
    private readonly navController: NavController,
  ) {}

  async open(marketCategory?: number | string | null, marketId?: MarketId): Promise<void> {
    const id = marketId ?? this.marketService.currentMarket?.id;
    if (id === undefined) return;
    this.haptics.notification('success');
    this.firebaseService
      .registerFirebaseEvent('view_cart', { currency: 'BRL' })
      .catch(logFailure('Analytics'));
    await this.navController.navigateForward(['/tabs/market/cart-detail', id], {
      queryParams: { marketCategory },
    });
  }
}
