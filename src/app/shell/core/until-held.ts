import { sameValues } from './same-values';
import { untilKnown } from './until-known';

/** `untilKnown` for a write that sets fields of a record: it has arrived once the record that is read holds them all. */
export async function untilHeld<T extends object>(
  set: () => Promise<unknown>,
  wanted: Partial<T>,
  read: () => Promise<T | undefined>,
): Promise<void> {
  const isHeld = async () => {
    const held = await read();
    return !!held && holds(held, wanted);
  };
  await untilKnown(set, async () => (await isHeld()) || undefined);
}

export function holds<T extends object>(record: T, wanted: Partial<T>): boolean {
  const names = Object.keys(wanted) as (keyof T)[];
  return names.every((name) => sameValues(record[name], wanted[name]));
}
