import { Injectable } from '@angular/core';
import { StorageService } from '../device/storage.service';

/** The prices that a seller asks in place of the store's. */
@Injectable({ providedIn: 'root' })
export class PriceVariationService {
  constructor(private readonly storage: StorageService) {}

  removeCustomPriceProducts(): Promise<void> {
    return this.storage.remove('customPriceProducts');
  }
}
