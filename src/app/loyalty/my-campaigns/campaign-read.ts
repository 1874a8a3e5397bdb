import { inject, resource, type ResourceRef } from '@angular/core';
import { ToastService } from '../../shell/core/toast.service';
import { waitedFor } from '../../shell/core/waited-for';

/** How long a page waits for its answer, in milliseconds. */
const patience = 20_000;

/** Reads what a page of the customer's campaigns shows. `failure` is what he is told when that fails. */
export function campaignRead<T>(read: () => Promise<T>, failure: string): ResourceRef<T | undefined> {
  const toast = inject(ToastService);
  return resource({
    loader: ({ abortSignal }) =>
      waitedFor(read(), patience).catch((reason: unknown) => {
        if (!abortSignal.aborted) void toast.customToast('errorToast', failure, 'top', 3000);
        throw reason;
      }),
  });
}
