/*
 * Checks how many cards the list draws before the phone has been idle, first with one block and
 * then with two.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { PageService } from '../../device/page.service';
import { PriceVariationService } from '../../products/price-variation.service';
import type { Product } from '../../products/product.model';
import { ProductListItemComponent } from '../product-list-item/product-list-item.component';
import { CardBlockComponent } from './card-block.component';
import { ProductCardsComponent } from './product-cards.component';

/**
 * Stands in for the real card, which would need many services. It declares the inputs that the
 * block's template binds, since Angular reports a binding to an unknown one.
 */
@Component({ selector: 'product-list-item', template: '{{ product().id }}' })
class Card {
  readonly product = input.required<Product>();
  readonly origin = input<unknown>();
  readonly positionItemList = input<number>();
}

it('leaves no gap above the next page, however busy the phone is', async () => {
  // This promise never settles, so `drawRest` never gets past its first line and only the block's
  // starting rule counts.
  TestBed.overrideProvider(PageService, { useValue: { idle: () => new Promise(() => undefined) } });
  // The list's constructor calls this method, so the stub must have it.
  TestBed.overrideProvider(PriceVariationService, { useValue: { removeCustomPriceProducts: vi.fn() } });
  TestBed.overrideComponent(CardBlockComponent, {
    remove: { imports: [ProductListItemComponent] },
    add: { imports: [Card] },
  });
  const list = TestBed.createComponent(ProductCardsComponent);
  const drawn = async (count: number) => {
    const products = Array.from({ length: count }, (_, id) => ({ id }));
    list.componentRef.setInput('products', products);
    await list.whenStable();
    return (list.nativeElement as HTMLElement).querySelectorAll('product-list-item').length;
  };
  // Thirty products make one block that starts at 0 with none below it: 6 cards. Sixty make two,
  // so the first is now continued and draws 30, and the second starts at 30 and draws 30: 60 in
  // all.
  expect([await drawn(30), await drawn(60)]).toEqual([6, 60]);
});
