import type { ElementRef } from '@angular/core';
import { filter, merge, type Observable } from 'rxjs';
import { isOnScreen, returnsTo } from '../device/page-entries';
import type { OrderService } from './order.service';

/** Tells a page when to read its orders anew: the customer comes to it, or an order changes while he looks. */
export function orderNews(
  { nativeElement: page }: ElementRef<HTMLElement>,
  { changed$ }: OrderService,
): Observable<unknown> {
  return merge(returnsTo(page), changed$.pipe(filter(() => isOnScreen(page))));
}
