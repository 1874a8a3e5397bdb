import { Component, computed, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormGroup, Validators } from '@angular/forms';
import { isAnswerLost } from '../../shell/core/is-answer-lost';
import { LoadingService } from '../../shell/core/loading.service';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { valueOf } from '../../shell/core/read-value';
import { ToastService } from '../../shell/core/toast.service';
import { waitedFor } from '../../shell/core/waited-for';
import { text } from '../../shell/form/controls';
import { FieldComponent } from '../../shell/form/field/field.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { BusinessService } from '../business.service';
import { registrationFailureText } from './registration-failure-text';

/** Registers one of the customer's businesses. */
@Component({
  selector: 'vendaro-register-business-modal',
  imports: [ButtonComponent, FieldComponent, LoadFailedComponent, SheetComponent],
  template: `
    @let fields = formGroup.controls;
    <app-sheet heading="Cadastre-se e compre com condições especiais">
      <div class="v-stack">
        <app-field
          stacked
          label="Como é conhecido o seu negócio?"
          placeholder="Digite o nome do seu negócio"
          [maxlength]="150"
          [control]="fields.fantasy_name"
        />
        <app-field
          stacked
          label="Ramo da empresa?"
          placeholder="Selecione o ramo do seu negócio"
          [options]="segments()"
          [control]="fields.segment"
        />
        @if (coreBusinessList.error() && !coreBusinessList.isLoading()) {
          <app-load-failed (retry)="coreBusinessList.reload()" />
        }
        <app-field
          stacked
          label="Insira o código do seu vendedor"
          placeholder="Digite o código do vendedor"
          [maxlength]="150"
          [control]="fields.rca_user"
        />
        <vendaro-button action="Cadastrar" [disabled]="status() !== 'VALID'" (click)="add()" />
      </div>
    </app-sheet>
  `,
})
export class RegisterBusinessModal {
  protected readonly formGroup = new FormGroup({
    fantasy_name: text(Validators.required),
    segment: text(Validators.required),
    rca_user: text(),
  });
  protected readonly status = toSignal(this.formGroup.statusChanges);
  protected readonly coreBusinessList = resource({
    loader: () => waitedFor(this.businessService.getCustomerCoreBusiness()),
  });
  protected readonly segments = computed(() =>
    (valueOf(this.coreBusinessList) ?? []).map(({ id, name }) => ({ value: String(id), name })),
  );
  private readonly saving = oneAtATime();

  constructor(
    private readonly businessService: BusinessService,
    private readonly loading: LoadingService,
    private readonly modalController: ModalController,
    private readonly toast: ToastService,
  ) {}

  static async open(modals: ModalController): Promise<void> {
    await openModal(modals, { component: RegisterBusinessModal, cssClass: 'add-business-modal' });
  }

  protected add(): Promise<void> {
    return this.saving.run(async () => {
      const register = () => this.businessService.createB2bProfile(this.formGroup.getRawValue());
      try {
        await this.loading.untilAnswered(register, 'Cadastrando estabelecimento...');
        void this.toast.customToast('successToast', 'Estabelecimento cadastrado com sucesso.', 'top', 5000);
      } catch (reason) {
        void this.toast.customToast('errorToast', registrationFailureText(reason), 'top', 5000);
        // Without an answer the page's list tells whether the business is registered. A second try could register it twice.
        if (!isAnswerLost(reason)) return;
      }
      await this.modalController.dismiss();
    });
  }
}
