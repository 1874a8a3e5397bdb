import { Injectable, signal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { Pack, Product } from './product.model';

/** Hands a product from a list to the page that it opens, and tells how many products the list has. */
@Injectable({ providedIn: 'root' })
export class ProductListItemService {
  private readonly product = signal<Product | null>(null);
  private readonly pack = signal<Pack | null>(null);
  /** What no page has taken up yet. */
  private untaken: Product | Pack | null = null;
  private readonly selectedItem = new BehaviorSubject<Product | null>(null);
  private readonly listCountChanged = new BehaviorSubject<number | null>(null);

  readonly selectedProduct = this.product.asReadonly();
  readonly selectedPack = this.pack.asReadonly();

  handOverProduct(product: Product): void {
    this.product.set(product);
    this.untaken = product;
  }

  /** Undefined for a page that comes back to the top: the product handed over last may be another page's. */
  takeProduct(): Product | undefined {
    const product = this.untaken === this.product() ? this.product() : undefined;
    this.untaken = null;
    return product ?? undefined;
  }

  takePack(): Pack | undefined {
    const pack = this.untaken === this.pack() ? this.pack() : undefined;
    this.untaken = null;
    return pack ?? undefined;
  }

  handOverPack(pack: Pack): void {
    this.pack.set(pack);
    this.untaken = pack;
  }

  /** No screen reads what is selected. */
  deselect(): void {
    this.selectedItem.next(null);
  }

  /** No screen reads the count. */
  updateListCount(count: number): void {
    this.listCountChanged.next(count);
  }

  // No screen calls what follows: what the list has picked, and how many products it holds.

  readonly currentSelected = this.selectedItem.asObservable();
  readonly listChanged = this.listCountChanged.asObservable();

  get itemListCount(): number {
    return this.listCountChanged.value ?? 0;
  }

  select(item: Product): void {
    this.selectedItem.next(item);
  }
}
