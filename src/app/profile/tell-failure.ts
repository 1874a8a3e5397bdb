import { ToastService } from '../shell/core/toast.service';

/** For a change that failed and has no words of its own. */
export function tellFailure(toast: ToastService): void {
  void toast.customToast('errorToast', 'Ops! Algo deu errado, tente novamente!', 'top', 3000);
}
