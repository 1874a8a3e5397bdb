import type { Injector, Resource } from '@angular/core';
import { once } from '../shell/core/once';

export interface Reread extends Resource<unknown> {
  reload: () => boolean;
}

/**
 * Asks for all that a screen says at once, and ends when it shows the answers: also those to questions that follow from
 * them, as for another address's fee. With the answers the screen may say more, so `reads` tells anew what there is to
 * read. False where one of them has failed.
 */
export async function readAnew(reads: () => Reread[], injector: Injector): Promise<boolean> {
  for (const read of reads()) read.reload();
  await once(() => reads().every((read) => !read.isLoading()), injector);
  return reads().every((read) => !read.error());
}
