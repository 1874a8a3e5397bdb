/*
 * Leads a company through three steps over a single form and emits the result; sending it is left
 * to the parent. At the start the given CNPJ goes into the form and is looked up, and the inputs
 * appear once that attempt is over. `advance` lets the customer on only when the current step
 * lacks nothing, whereas `submit` requires the whole form to be valid. Subscriptions made in the
 * constructor switch the fields that depend on another answer.
 */
import {
  Component,
  effect,
  ElementRef,
  input,
  type OnInit,
  output,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { LoadingService } from '../../../shell/core/loading.service';
import { logFailure } from '../../../shell/core/log-failure';
import { ToastService } from '../../../shell/core/toast.service';
import { waitedFor } from '../../../shell/core/waited-for';
import { FieldComponent, showWrongFields } from '../../../shell/form/field/field.component';
import { ButtonComponent } from '../../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../../shell/widgets/load-failed.component';
import { CnpjCompanyService, type RegisteredCompany } from '../../cnpj-company.service';
import { CompanyChoices } from '../../company-choices';
import { consents } from '../consents';
import { RegisterFooterComponent } from '../register-footer/register-footer.component';
import type { CompanyRegistration } from '../registration-body';
import { showFaults, tellMissing } from '../tell-missing';
import { companyFormGroup, missingFields } from './company-form-group';
import { cellPhoneFormat, companyPhoneFormat, cpfFormat, nameFormat, zipCodeFormat } from './company-formats';

/** In milliseconds: the longest wait for the register of companies. */
const patience = 20_000;

/** A company registers in three steps: its own data, its contact's, and those of the sign-in. */
@Component({
  selector: 'app-company-form',
  imports: [
    ButtonComponent,
    IonButton,
    IonCheckbox,
    IonContent,
    LoadFailedComponent,
    ReactiveFormsModule,
    FieldComponent,
    RegisterFooterComponent,
  ],
  providers: [CompanyChoices],
  templateUrl: './company-form.component.html',
  styleUrls: ['../register-forms.scss', './company-form.component.scss'],
})
export class CompanyFormComponent implements OnInit {
  readonly cnpj = input.required<string>();
  readonly loading = input(false);
  /**
   * Leaves out `platformCurrent`, which the register page adds before it sends the data.
   */
  readonly register = output<Omit<CompanyRegistration, 'platformCurrent'>>();
  /** The customer wants to leave the registration. */
  readonly leave = output();

  protected readonly form = companyFormGroup();
  protected readonly currentStep = signal(1);
  protected readonly totalStep = 3;
  protected readonly showInputsCompany = signal(false);
  protected readonly passwordShown = signal(false);
  protected readonly consents = consents;
  protected readonly formats = { cellPhoneFormat, companyPhoneFormat, cpfFormat, nameFormat, zipCodeFormat };
  private readonly content = viewChild.required(IonContent);
  private readonly fields = viewChildren(FieldComponent);
  /**
   * A signal, so that the effect in the constructor runs again when the company arrives. It also
   * supplies the main activity in `submit`.
   */
  private readonly company = signal<RegisteredCompany | undefined>(undefined);

  constructor(
    private readonly cnpjCompanyService: CnpjCompanyService,
    protected readonly choices: CompanyChoices,
    private readonly loadingService: LoadingService,
    private readonly toast: ToastService,
    private readonly host: ElementRef<HTMLElement>,
  ) {
    const { exempt, employmentRelationship, state } = this.form.controls;
    // Ticking the exemption disables `socialNumber`, and its `required` no longer holds back step
    // 1.
    exempt.valueChanges.subscribe((isExempt) => this.toggle('socialNumber', !isExempt));
    employmentRelationship.valueChanges.subscribe((id) => {
      // The control holds only the id, so the name is looked up in the list. An id that isn't
      // found gives `undefined`, and the extra field stays disabled.
      const position = this.choices.positionsCompany.options().find(({ value }) => value === id);
      this.toggle('anotherEmploymentRelationship', position?.name === 'Outro');
    });
    // Only a state that the list offers can be chosen, and the list may come after the company.
    effect(() => {
      // Company and list are both read before the `if`, so the effect depends on both, whichever
      // comes last. `state.value` is no signal: it is merely checked, to keep a state that the
      // customer has already chosen.
      const uf = this.company()?.uf;
      const offered = this.choices.listStates.options().some(({ value }) => value === uf);
      if (uf && offered && !state.value) state.setValue(uf);
    });
  }

  ngOnInit(): void {
    // A required input has no value yet in the constructor, so the form gets the CNPJ here.
    this.form.controls.cnpj.setValue(this.cnpj());
    void this.getInfoCNPJ();
  }

  protected back(): void {
    // Going back from step 1 leaves the registration; from step 3 it opens step 2. What was typed
    // stays, because the steps share the form.
    if (this.currentStep() === 1) this.leave.emit();
    else this.open(this.currentStep() - 1);
  }

  protected async advance(): Promise<void> {
    const missing = missingFields(this.form, this.currentStep());
    if (missing.length === 0) {
      this.open(this.currentStep() + 1);
      return;
    }
    showWrongFields(this.fields());
    await tellMissing(this.toast, missing);
  }

  protected async submit(): Promise<void> {
    if (this.form.invalid) {
      showFaults(this.form, this.host.nativeElement);
      await tellMissing(this.toast, missingFields(this.form, this.currentStep()));
      return;
    }
    // `getRawValue` includes disabled controls, which `value` would leave out. `mainActivity` is
    // undefined when the register gave no answer or lists no activity.
    this.register.emit({
      ...this.form.getRawValue(),
      mainActivity: this.company()?.atividade_principal?.[0]?.text,
    });
  }

  private open(step: number): void {
    this.currentStep.set(step);
    void this.content().scrollToTop();
  }

  /** Fills in what the register of companies knows. Without its answer the customer types it. */
  private async getInfoCNPJ(): Promise<void> {
    // "90.100.207/0001-20" becomes "90100207000120".
    const digits = this.cnpj().replace(/\D/g, '');
    const company = await this.loadingService
      .during(() => waitedFor(this.cnpjCompanyService.get(digits), patience), 'Carregando dados do CNPJ...')
      .catch(logFailure('Register of companies'));
    // Set whether or not a company was found, so a slow or failing register doesn't keep the
    // customer from the inputs.
    this.showInputsCompany.set(true);
    if (company) this.prefill(company);
  }

  private prefill(company: RegisteredCompany): void {
    this.company.set(company);
    // The register may name two phones: "(98) 3200-0207 / (98) 3200-0208".
    const [phone] = (company.telefone ?? '').split('/');
    // The state is missing here because the effect in the constructor sets it once the list offers
    // it. The empty second argument makes the phone count as being typed: "(98) 3200-0207 " is
    // reduced to its digits and written as "(98) 3200-0207". Without a phone the result is empty.
    this.form.patchValue({
      fantasyName: company.fantasia ?? '',
      socialName: company.nome ?? '',
      complement: company.complemento ?? '',
      zipcode: company.cep ?? '',
      phone: companyPhoneFormat(phone, ''),
      address: company.logradouro ?? '',
      number: company.numero ?? '',
      district: company.bairro ?? '',
      city: company.municipio ?? '',
    });
  }

  /** A field that doesn't count is empty and can't be filled. */
  private toggle(name: 'socialNumber' | 'anotherEmploymentRelationship', counts: boolean): void {
    const control = this.form.controls[name];
    // Emptied before it is disabled, because `getRawValue` would still send the old text. For the
    // other position this happens at each change of the chosen one.
    control.reset();
    if (counts) control.enable();
    else control.disable();
  }
}
