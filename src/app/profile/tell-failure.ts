import { failureText } from '../shell/core/failure-text';
import { ToastService } from '../shell/core/toast.service';

/** Shows for three seconds why a change of the profile failed. */
export function tellFailure(toast: ToastService, reason?: unknown): void {
  void toast.customToast('errorToast', failureText(reason), 'top', 3000);
}
