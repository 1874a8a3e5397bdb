import { failureOf } from './http-failure';
import { NewerWrites } from './newer-writes';
import { sameValues } from './same-values';
import { untilKnown } from './until-known';

/** `untilKnown` for a deletion: what the list no longer holds is deleted, whatever was answered. */
export async function untilGone<Id extends number | string>(
  remove: () => Promise<unknown>,
  id: Id,
  list: () => Promise<{ id: Id }[]>,
): Promise<void> {
  const written = new NewerWrites<{ id: Id }[]>();
  const isIn = (listed: { id: Id }[]) => listed.some((entry) => sameValues(entry.id, id));
  const removeIt = async () => {
    try {
      return await remove();
    } catch (reason) {
      // Of what the server no longer knows, the list may still tell for a moment.
      if (failureOf(reason).status === 404) written.note('list', isIn);
      throw reason;
    }
  };
  await untilKnown(removeIt, async () => !isIn(await written.read(list)) || undefined);
}
