import { failureOf } from './http-failure';

/**
 * For a question about somebody's own things, or for a search: there a server may say with a 404 what another one says with
 * null or an empty list. `recordsOf` and `foundRecordOf` take them all for the same.
 */
export async function orNothing<T>(question: Promise<T>): Promise<T | null> {
  try {
    return await question;
  } catch (reason) {
    if (failureOf(reason).status === 404) return null;
    throw reason;
  }
}
