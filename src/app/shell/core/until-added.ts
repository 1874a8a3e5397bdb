import { longestLook, untilKnown } from './until-known';
import { waitedFor } from './waited-for';

/**
 * `untilKnown` for a write that adds a record. `find` reads all records that look like the new one. Those that it finds
 * before the write were there already, so they don't show that a refused write has arrived. Who has asked for those
 * `earlier` has his write leave at once.
 */
export async function untilAdded<T, Found extends { id: unknown }>(
  add: () => Promise<T>,
  find: () => Promise<Found[]>,
  earlier?: Promise<Found[]>,
): Promise<T | Found> {
  const reading = waitedFor(earlier ?? find(), longestLook).catch(() => undefined);
  if (!earlier) await reading;
  return untilKnown<T | Found>(add, async () => {
    const before = await reading;
    const added = (await find()).filter(({ id }) => !before?.some((known) => known.id === id));
    if (!before && added.length > 0) throw new Error('Nobody knows whether the record is new');
    return added.at(-1);
  });
}
