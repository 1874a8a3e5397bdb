import type { Injector, ResourceRef } from '@angular/core';
import { sleep } from '../device/sleep';
import { once } from '../shell/core/once';
import { patience } from '../shell/core/waited-for';
import { within } from '../shell/core/within';

/** In milliseconds: shorter than the overlay that covers the screen of a confirmed order meanwhile. */
export const longestCheck = 25_000;

/** What a screen has read of an order, by what a missing answer means. */
export interface OrderReads {
  /** What the total is made of, and where the goods go. A read comes after those from which its question follows. */
  needed: ResourceRef<unknown>[];
  /** Goes with the order where it can be read: awaited like what is needed, but without it the order goes all the same. */
  sent?: ResourceRef<unknown>[];
  /** Costs nothing, or the server checks it in the order itself. */
  informing: ResourceRef<unknown>[];
}

/**
 * Asks anew for all that a screen says, and ends once it shows the answers: also those to questions that follow from
 * them, as for another address's fee. With the answers the screen may say more, so `reads` tells anew what there is to
 * read. Where something needed gets no answer, the screen says again what it said before, and the result is false.
 */
export async function readAnew(reads: () => OrderReads, injector: Injector): Promise<boolean> {
  const awaited = () => [...reads().needed, ...(reads().sent ?? [])];
  const all = () => [...awaited(), ...reads().informing];
  const before = all().map((read) => ({ read, value: read.hasValue() ? read.value() : undefined }));
  for (const read of all()) {
    // An answer that was asked for earlier may be out of date.
    giveUp(read);
    read.reload();
  }
  await within(
    patience,
    once(() => all().every(hasEnded), injector),
  );
  await within(
    longestCheck - patience,
    once(() => awaited().every(hasEnded), injector),
  );
  // What waited for another read ends a moment after it.
  await sleep(0);
  const isRead = reads().needed.every((read) => hasEnded(read) && !read.error());
  // What the screen has never known is still awaited: given up, it would look like an answer that says nothing.
  for (const read of all()) if (read.hasValue()) giveUp(read);
  if (!isRead) for (const { read, value } of before) if (value !== undefined) read.set(value);
  return isRead;
}

function hasEnded(read: ResourceRef<unknown>): boolean {
  return !read.isLoading();
}

/** What comes later changes nothing: the screen goes on saying what it says. */
function giveUp(read: ResourceRef<unknown>): void {
  if (read.isLoading()) read.set(read.value());
}
