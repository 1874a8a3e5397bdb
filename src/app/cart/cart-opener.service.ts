/*
 * Leads to the cart page of the given store or, without one, of the buyer's current store. The
 * customer choice is consulted first and can stop the tap; only after that come the haptic signal,
 * the analytics event and the navigation.
 */
import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { HapticsService } from '../device/haptics.service';
import { VisitService } from '../markets/visit.service';
import type { MarketId } from '../markets/market.model';
import { FirebaseService } from '../shell/core/firebase.service';
import { logFailure } from '../shell/core/log-failure';
import { CustomerChoiceService } from './customer-choice.service';

/** What a tap on the cart bar or the header's cart does. */
@Injectable({ providedIn: 'root' })
export class CartOpenerService {
  constructor(
    private readonly visits: VisitService,
    private readonly customerChoice: CustomerChoiceService,
    private readonly haptics: HapticsService,
    private readonly firebaseService: FirebaseService,
    private readonly navController: NavController,
  ) {}

  async open(marketCategory?: number | string | null, marketId?: MarketId): Promise<void> {
    const buyer = this.visits.buyer();
    const id = marketId ?? buyer.market?.id;
    // Returning here leaves no trace: no haptic, no event, no page change.
    if (this.customerChoice.asksFirst(buyer) || id === undefined) return;
    this.haptics.notification('success');
    // Not awaited, so a slow or failing analytics call neither delays nor prevents the navigation;
    // its failure is only logged.
    this.firebaseService
      .registerFirebaseEvent('view_cart', { currency: 'BRL' })
      .catch(logFailure('Analytics'));
    await this.navController.navigateForward(['/tabs/market/cart-detail', id], {
      queryParams: { marketCategory },
    });
  }
}
