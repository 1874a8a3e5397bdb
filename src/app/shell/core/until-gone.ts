import { sameValues } from './same-values';
import { untilKnown } from './until-known';

/** `untilKnown` for a deletion: what the list no longer holds is deleted, whatever was answered. */
export async function untilGone<Id extends number | string>(
  remove: () => Promise<unknown>,
  id: Id,
  list: () => Promise<{ id: Id }[]>,
): Promise<void> {
  const isListed = async () => (await list()).some((listed) => sameValues(listed.id, id));
  await untilKnown(remove, async () => !(await isListed()) || undefined);
}
