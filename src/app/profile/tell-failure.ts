import { somethingWentWrong, ToastService } from '../shell/core/toast.service';

/** The profile's pages tell a failed change more briefly than others. */
export function tellFailure(toast: ToastService): void {
  void toast.customToast('errorToast', somethingWentWrong, 'top', 3000);
}
