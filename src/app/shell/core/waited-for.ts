import { noConnection } from '../../device/http-transport.service';
import { HttpFailure } from './http-failure';

/** In milliseconds: no customer is kept from his screen for longer. */
export const longestWait = 30_000;
/** In milliseconds: so long he waits for what he can do without, or knows already. */
export const patience = 10_000;
/** In milliseconds: by then a write is answered or given up. Nothing that waits for one is locked for longer. */
export const longestWrite = 60_000;

/** For a request that the customer waits for: rejects as unanswered when it takes longer than the limit. */
export function waitedFor<T>(request: Promise<T>, limit = longestWait): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new HttpFailure(noConnection)), limit);
    void request.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
