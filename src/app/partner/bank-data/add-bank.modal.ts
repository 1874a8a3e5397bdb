import { Component, resource, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { failureText } from '../../shell/core/failure-text';
import { LoadingService } from '../../shell/core/loading.service';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { ToastService } from '../../shell/core/toast.service';
import { text } from '../../shell/form/controls';
import { FieldComponent } from '../../shell/form/field/field.component';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { PartnerReadService } from '../partner-read.service';
import type { PartnerBankAccount } from '../partner.model';
import { PartnerService } from '../partner.service';
import { BankPickerComponent } from './bank-picker.component';

/** The server's word for an account without a bank. */
const none = 'None';

/** The form for the account to which a partner's commission is paid. It starts from the one that the server holds. */
@Component({
  selector: 'vendaro-modal-add-bank',
  imports: [
    BankPickerComponent,
    ButtonComponent,
    ButtonEmptyComponent,
    FieldComponent,
    HeaderComponent,
    IonContent,
    IonSkeletonText,
    LoadFailedComponent,
  ],
  templateUrl: './add-bank.modal.html',
  styles: 'ion-skeleton-text { height: 3.25rem }',
})
export class AddBankModal {
  protected readonly bankFormGroup = new FormGroup({
    bank: text(Validators.required),
    bank_account_type: new FormControl('' as PartnerBankAccount['bank_account_type'], {
      nonNullable: true,
      validators: Validators.required,
    }),
    bank_agency: text(Validators.required, Validators.minLength(4), Validators.maxLength(4)),
    bank_account: text(Validators.required),
    bank_variation: text(),
  });
  protected readonly status = toSignal(this.bankFormGroup.statusChanges);
  protected readonly accountType = toSignal(this.bankFormGroup.controls.bank_account_type.valueChanges);
  protected readonly accountTypes = [
    { value: 'CC', name: 'Conta corrente' },
    { value: 'CP', name: 'Conta poupança' },
  ];
  /** The names of all banks. They are read together with the stored account, which fills the form. */
  protected readonly banks = resource({ loader: () => this.load() });
  protected readonly openlistBank = signal(false);
  /** The bank that was picked last: the search starts with its name. */
  protected readonly bankSelect = signal('');

  private bancoSelecionado = none;
  private readonly saving = oneAtATime();

  constructor(
    private readonly partnerService: PartnerService,
    private readonly reads: PartnerReadService,
    private readonly loading: LoadingService,
    private readonly modalController: ModalController,
    private readonly toast: ToastService,
  ) {}

  static async open(modals: ModalController): Promise<void> {
    await openModal(modals, { component: AddBankModal, cssClass: 'modal-full-screen' });
  }

  protected select(name: string): void {
    this.chooseBank(name);
    this.bankSelect.set(name);
    this.openlistBank.set(false);
  }

  protected saveBank(): Promise<void> {
    return this.saving.run(async () => {
      // A bank's name begins with its code.
      const [bank] = this.bancoSelecionado.split(' ');
      const account = { ...this.bankFormGroup.getRawValue(), bank, bank_display: this.bancoSelecionado };
      try {
        const save = () => this.partnerService.addBank(account);
        await this.loading.untilAnswered(save, 'Salvando dados bancários');
      } catch (reason) {
        const refused =
          bank === none ? 'Selecione um banco' : 'Não foi possivel cadastrar os dados bancários.';
        return this.toast.customToast('errorToast', failureText(reason, refused), 'top', 3000);
      }
      void this.toast.customToast('successToast', 'Dados bancários cadastrado com sucesso.', 'top', 3000);
      await this.close();
    });
  }

  protected async close(): Promise<void> {
    await this.modalController.dismiss();
  }

  private async load(): Promise<string[]> {
    const [banks, account] = await this.reads.read(() =>
      Promise.all([this.partnerService.listBank(), this.partnerService.getBank()]),
    );
    this.bankFormGroup.patchValue({
      bank_account_type: account.bank_account_type,
      bank_agency: account.bank_agency ?? '',
      bank_account: account.bank_account ?? '',
      bank_variation: account.bank_variation ?? '',
    });
    this.chooseBank(account.bank_display || none);
    return banks.map(({ full_name }) => full_name);
  }

  private chooseBank(name: string): void {
    this.bancoSelecionado = name;
    this.bankFormGroup.controls.bank.setValue(name === none ? 'Escolher o banco' : name);
  }
}
