import type { Headers } from '../device/http-transport.service';

/** The header by which the group's servers know who asks. */
export function authorization(token: string): Headers {
  return { Authorization: `token ${token}` };
}
