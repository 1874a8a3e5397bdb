import { stayed } from './personal-data.service';
import { longestLook, untilKnown } from './until-known';
import { waitedFor } from './waited-for';

/**
 * `untilKnown` for a write that adds a record. `find` reads all records that look like the new one. Those that it finds
 * before the write were there already, so they don't show that a refused write has arrived.
 */
export async function untilAdded<T, Found extends { id: unknown }>(
  add: () => Promise<T>,
  find: () => Promise<Found[]>,
): Promise<T | Found> {
  const before = await stayed(waitedFor(find(), longestLook).catch(() => undefined));
  return untilKnown<T | Found>(add, async () => {
    const added = (await find()).filter(({ id }) => !before?.some((known) => known.id === id));
    if (!before && added.length > 0) throw new Error('Nobody knows whether the record is new');
    return added.at(-1);
  });
}
