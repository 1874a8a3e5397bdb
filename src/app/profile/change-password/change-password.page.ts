import { Component, computed, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import {
  type AbstractControl,
  NonNullableFormBuilder,
  ReactiveFormsModule,
  Validators,
} from '@angular/forms';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { merge } from 'rxjs';
import { UserService } from '../../account/user.service';
import { failureOf } from '../../shell/core/http-failure';
import { LoadingService } from '../../shell/core/loading.service';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { ToastService } from '../../shell/core/toast.service';
import { FieldComponent } from '../../shell/form/field/field.component';
import { repeats } from '../../shell/form/repeats';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { tellFailure } from '../tell-failure';
import { passwordRefusal } from './password-refusal';

const { required, minLength } = Validators;
const noRefusal: ReturnType<typeof passwordRefusal> = { current: [], next: [] };

@Component({
  selector: 'vendaro-change-password',
  imports: [ButtonComponent, FieldComponent, HeaderComponent, IonContent, ReactiveFormsModule],
  templateUrl: './change-password.page.html',
  styles: 'h1 { font: var(--v-bold) var(--v-t-head) / var(--v-l-head) var(--v-font) }',
})
export class ChangePasswordPage {
  protected readonly form = this.formBuilder.group(
    {
      current_password: ['', required],
      new_password: ['', [required, minLength(8)]],
      confirm_password: ['', [required, minLength(8)]],
    },
    { validators: repeats('new_password', 'confirm_password') },
  );
  protected readonly saving = oneAtATime();
  /** The texts under each field. */
  protected readonly messages = computed(() => {
    this.formChange();
    const { current_password, new_password, confirm_password } = this.form.controls;
    const areBothTyped = new_password.value && confirm_password.value;
    const mismatch =
      areBothTyped && this.form.hasError('confirm_password') ? ['As senhas não correspondem'] : [];
    return {
      current: [...this.refusal().current, ...faultsOf(current_password)],
      next: [...this.refusal().next, ...faultsOf(new_password), ...mismatch],
      confirm: [...faultsOf(confirm_password), ...mismatch],
    };
  });

  /** What the server held against the last attempt. */
  private readonly refusal = signal(noRefusal);
  /** Read by what depends on the form, which is no signal itself. */
  private readonly formChange = toSignal(
    merge(this.form.events, ...Object.values(this.form.controls).map(({ events }) => events)),
  );

  constructor(
    private readonly formBuilder: NonNullableFormBuilder,
    private readonly userService: UserService,
    private readonly navController: NavController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly router: Router,
  ) {}

  protected async save(): Promise<void> {
    if (this.form.invalid) return this.form.markAllAsTouched();
    const { current_password, new_password } = this.form.getRawValue();
    await this.saving.run(async () => {
      const isHere = pageOfTap(this.router);
      this.refusal.set(noRefusal);
      try {
        const change = () => this.userService.changePassword({ current_password, new_password });
        await this.loading.untilAnswered(change, '');
      } catch (reason) {
        const refusal = passwordRefusal(failureOf(reason));
        this.refusal.set(refusal);
        const isExplained = refusal.current.length + refusal.next.length > 0;
        if (!isExplained || !isHere()) tellFailure(this.toast, reason);
        return;
      }
      void this.toast.customToast('successToast', 'Senha alterada com sucesso.', 'top', 2000);
      if (!isHere()) return;
      if (!(await this.navController.pop())) await this.navController.navigateBack('/tabs/profile');
    });
  }
}

function faultsOf(field: AbstractControl): string[] {
  if (field.valid || (field.pristine && field.untouched)) return [];
  return [field.hasError('required') ? 'Campo obrigatório' : 'A senha deve conter no mínimo 8 dígitos.'];
}
