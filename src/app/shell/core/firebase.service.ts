import { Injectable } from '@angular/core';

type ShoppingEvent =
  | 'access_home_banner'
  | 'add_to_cart'
  | 'begin_checkout'
  | 'purchase'
  | 'remove_from_cart'
  | 'search'
  | 'view_cart'
  | 'view_item'
  | 'view_item_list';

/** Where shopping events are handed over. Nobody records them yet; a service that does is called from here. */
@Injectable({ providedIn: 'root' })
export class FirebaseService {
  registerFirebaseEvent(_name: ShoppingEvent, _parameters: Record<string, unknown>): Promise<void> {
    return Promise.resolve();
  }
}
