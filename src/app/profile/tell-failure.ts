import { failureText } from '../shell/core/failure-text';
import { ToastService } from '../shell/core/toast.service';

/** The profile's pages tell a failed change more briefly than others. */
export function tellFailure(toast: ToastService, reason?: unknown): void {
  void toast.customToast('errorToast', failureText(reason), 'top', 3000);
}
