import { sleep } from '../../device/sleep';

/** In milliseconds: by then a server's reads know of what was written before. */
export const aMoment = 2500;

/** Looks once more where the first look finds nothing: it may have been a moment behind. */
export async function lookTwice<T>(look: () => Promise<T | undefined>): Promise<T | undefined> {
  const seen = await look();
  if (seen !== undefined) return seen;
  await sleep(aMoment);
  return look();
}
