import { Injectable } from '@angular/core';
import { PersonalDataService } from '../shell/core/personal-data.service';
import type { Pack, Product } from './product.model';

/** Hands a product from a list to the page that it opens, and tells how many products the list has. */
@Injectable({ providedIn: 'root' })
export class ProductListItemService {
  // Personal: a list's product carries the prices and offers of who was looking.
  private readonly product = this.personalData.keptSignal<Product | null>(null);
  private readonly pack = this.personalData.keptSignal<Pack | null>(null);
  private isTaken = false;
  private readonly selectedItem = this.personalData.kept<Product | null>(null);
  private readonly listCountChanged = this.personalData.kept<number | null>(null);

  readonly selectedProduct = this.product.asReadonly();
  readonly selectedPack = this.pack.asReadonly();
  readonly currentSelected = this.selectedItem.asObservable();
  readonly listChanged = this.listCountChanged.asObservable();

  constructor(private readonly personalData: PersonalDataService) {}

  get itemListCount(): number {
    return this.listCountChanged.value ?? 0;
  }

  handOverProduct(product: Product): void {
    this.product.set(product);
    this.isTaken = false;
  }

  /** Undefined for a page that comes back: since then, the product may have gone to another page. */
  takeProduct(): Product | undefined {
    const product = this.isTaken ? undefined : this.product();
    this.isTaken = true;
    return product ?? undefined;
  }

  handOverPack(pack: Pack): void {
    this.pack.set(pack);
  }

  select(item: Product): void {
    this.selectedItem.next(item);
  }

  deselect(): void {
    this.selectedItem.next(null);
  }

  updateListCount(count: number): void {
    this.listCountChanged.next(count);
  }
}
