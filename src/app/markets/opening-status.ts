import type { Market, OpeningStatus } from './market.model';

/** Whether a store is open, in either of the two forms in which the servers say it. */
export function openingStatus({ opening_status: status }: Market): OpeningStatus | undefined {
  return typeof status === 'string' ? status : status?.status;
}
