import { longestWait } from './waited-for';
import { within } from './within';

let running = 0;

/**
 * For what the app asks by itself, or whose failure is told in other words: a lost connection is no news to the customer
 * then. What begins while `work` runs stays silent to its end.
 */
export function unasked<T>(work: () => Promise<T>): Promise<T> {
  running++;
  const answer = work();
  // The answers of a checkout that was left never come.
  const ended = answer.then(
    () => undefined,
    () => undefined,
  );
  void within(longestWait, ended).then(() => running--);
  return answer;
}

export function isUnasked(): boolean {
  return running > 0;
}
