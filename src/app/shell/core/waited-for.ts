import { noConnection } from '../../device/http-transport.service';
import { HttpFailure } from './http-failure';

/** In milliseconds: no customer waits longer for anything. */
const longestWait = 30_000;

/** A request that the customer waits for: it counts as unanswered when it takes longer than the limit. */
export function waitedFor<T>(request: Promise<T>, limit = longestWait): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new HttpFailure(noConnection)), limit);
    void request.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
