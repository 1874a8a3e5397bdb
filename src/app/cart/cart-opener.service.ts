import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { HapticsService } from '../device/haptics.service';
import { BuyerService } from '../markets/buyer.service';
import type { MarketId } from '../markets/market.model';
import { MarketService } from '../markets/market.service';
import { FirebaseService } from '../shell/core/firebase.service';
import { logFailure } from '../shell/core/log-failure';
import { CustomerChoiceService } from './customer-choice.service';

/** What a tap on the cart bar or the header's cart does. */
@Injectable({ providedIn: 'root' })
export class CartOpenerService {
  constructor(
    private readonly marketService: MarketService,
    private readonly buyerService: BuyerService,
    private readonly customerChoice: CustomerChoiceService,
    private readonly haptics: HapticsService,
    private readonly firebaseService: FirebaseService,
    private readonly navController: NavController,
  ) {}

  async open(marketCategory?: number | string | null, marketId?: MarketId): Promise<void> {
    const id = marketId ?? this.marketService.currentMarket?.id;
    if (id === undefined || this.customerChoice.isDue(await this.buyerService.current())) return;
    this.haptics.notification('success');
    this.firebaseService
      .registerFirebaseEvent('view_cart', { currency: 'BRL' })
      .catch(logFailure('Analytics'));
    await this.navController.navigateForward(['/tabs/market/cart-detail', id], {
      queryParams: { marketCategory },
    });
  }
}
