import type { FormGroup } from '@angular/forms';
import type { ToastService } from '../../shell/core/toast.service';

export function tellMissing(toast: ToastService, labels: string[]): Promise<void> {
  const text = `Preencha o(s) campo(s) em branco: ${labels.join(', ')}`;
  return toast.customToast('errorToast', text, 'top', 3000);
}

/** Has every field say what is wrong with it, and brings the first one that does into view. */
export function showFaults(form: FormGroup, page: HTMLElement): void {
  form.markAllAsTouched();
  // The page draws these lines before the next task.
  setTimeout(() => page.querySelector('.v-field-error')?.scrollIntoView({ block: 'center' }));
}
