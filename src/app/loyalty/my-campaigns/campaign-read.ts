import { inject, resource, type ResourceRef } from '@angular/core';
import { ToastService } from '../../shell/core/toast.service';
import { waitedFor } from '../../shell/core/waited-for';

const patience = 20_000;

/** What a page of the customer's campaigns reads. Where that fails, he is told so in the page's own words. */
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
