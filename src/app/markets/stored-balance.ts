import { inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { filter, startWith, switchMap } from 'rxjs';
import type { CreditLimit } from '../account/user.model';
import { UserService } from '../account/user.service';
import { StorageService } from '../device/storage.service';

/** For a field of a screen: the credit of the customer whom a salesperson serves, as the phone keeps it. */
export function storedBalance(): Signal<CreditLimit | null | undefined> {
  const userService = inject(UserService);
  return toSignal(
    inject(StorageService).changing$.pipe(
      filter((key) => key === 'balance'),
      startWith('balance'),
      switchMap(() => userService.getBalanceStorage()),
    ),
  );
}
