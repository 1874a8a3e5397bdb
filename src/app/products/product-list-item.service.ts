import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { Pack, Product } from './product.model';

/** Hands a product from a list to the page that it opens, and tells how many products the list has. */
@Injectable({ providedIn: 'root' })
export class ProductListItemService {
  private readonly selectedItem = new BehaviorSubject<Product | null>(null);
  private readonly listCountChanged = new BehaviorSubject<number | null>(null);

  /** Set before a product page opens, which reads it when it starts. */
  selectedProduct: Product | null = null;
  selectedPack: Pack | null = null;
  itemListCount = 0;

  readonly currentSelected = this.selectedItem.asObservable();
  readonly listChanged = this.listCountChanged.asObservable();

  select(item: Product): void {
    this.selectedItem.next(item);
  }

  deselect(): void {
    this.selectedItem.next(null);
  }

  updateListCount(count: number): void {
    this.itemListCount = count;
    this.listCountChanged.next(count);
  }
}
