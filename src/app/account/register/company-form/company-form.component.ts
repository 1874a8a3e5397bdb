import { Component, input, type OnInit, output, signal, viewChild, viewChildren } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { eyeOffOutline, eyeOutline } from 'ionicons/icons';
import { LoadingService } from '../../../shell/core/loading.service';
import { logFailure } from '../../../shell/core/log-failure';
import { ToastService } from '../../../shell/core/toast.service';
import { within } from '../../../shell/core/within';
import { ButtonComponent } from '../../../shell/widgets/button.component';
import { BusinessCompanyService } from '../../business-company.service';
import { CnpjCompanyService, type RegisteredCompany } from '../../cnpj-company.service';
import { PositionsCompanyService } from '../../positions-company.service';
import type { Choice } from '../../user.model';
import { UserService } from '../../user.service';
import { type FieldOption, FieldComponent, showWrongFields } from '../../../shell/form/field/field.component';
import { consents } from '../consents';
import { RegisterFooterComponent } from '../register-footer/register-footer.component';
import type { CompanyRegistration } from '../registration-body';
import { companyFormGroup, missingFields } from './company-form-group';
import { cellPhoneFormat, cpfFormat, nameFormat, phoneFormat, zipCodeFormat } from './company-formats';

/** The longest time for which the customer waits for the register of companies. */
const patience = 20_000;

/** A company registers in three steps: its own data, its contact's, and those of the sign-in. */
@Component({
  selector: 'app-company-form',
  imports: [
    ButtonComponent,
    IonButton,
    IonCheckbox,
    IonContent,
    IonIcon,
    ReactiveFormsModule,
    FieldComponent,
    RegisterFooterComponent,
  ],
  templateUrl: './company-form.component.html',
  styleUrls: ['../register-forms.scss', './company-form.component.scss'],
})
export class CompanyFormComponent implements OnInit {
  readonly cnpj = input.required<string>();
  readonly loading = input(false);
  readonly register = output<Omit<CompanyRegistration, 'platformCurrent'>>();
  /** The customer wants to leave the registration. */
  readonly leave = output();

  protected readonly form = companyFormGroup();
  protected readonly currentStep = signal(1);
  protected readonly totalStep = 3;
  protected readonly showInputsCompany = signal(false);
  protected readonly passwordTextType = signal(false);
  protected readonly listStates = signal<FieldOption[]>([]);
  protected readonly businessCompany = signal<FieldOption[]>([]);
  protected readonly positionsCompany = signal<FieldOption[]>([]);
  protected readonly consents = consents;
  protected readonly formats = { cellPhoneFormat, cpfFormat, nameFormat, phoneFormat, zipCodeFormat };
  private readonly content = viewChild.required(IonContent);
  private readonly fields = viewChildren(FieldComponent);
  private companyMainActivity?: string;

  constructor(
    private readonly cnpjCompanyService: CnpjCompanyService,
    private readonly businessCompanyService: BusinessCompanyService,
    private readonly positionsCompanyService: PositionsCompanyService,
    private readonly userService: UserService,
    private readonly loadingService: LoadingService,
    private readonly toast: ToastService,
  ) {
    addIcons({ eyeOffOutline, eyeOutline });
    const { exempt, employmentRelationship } = this.form.controls;
    exempt.valueChanges.subscribe((isExempt) => this.toggle('socialNumber', !isExempt));
    employmentRelationship.valueChanges.subscribe((id) => {
      const position = this.positionsCompany().find(({ value }) => value === id);
      this.toggle('anotherEmploymentRelationship', position?.name === 'Outro');
    });
  }

  ngOnInit(): void {
    this.form.controls.cnpj.setValue(this.cnpj());
    const states = this.userService.getStates().then((list) => {
      this.listStates.set(list.map(({ uf, name }) => ({ value: uf, name })));
    });
    const business = this.businessCompanyService
      .get()
      .then((list) => this.businessCompany.set(options(list)));
    const positions = this.positionsCompanyService
      .get()
      .then((list) => this.positionsCompany.set(options(list)));
    states.catch(logFailure('States'));
    business.catch(logFailure('Lines of business'));
    positions.catch(logFailure('Positions'));
    this.getInfoCNPJ(states).catch(logFailure('Register of companies'));
  }

  protected back(): void {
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
    const text = `Preencha o(s) campo(s) em branco: ${missing.join(', ')}`;
    await this.toast.customToast('errorToast', text, 'top', 3000);
  }

  protected submit(): void {
    if (this.form.invalid) return;
    this.register.emit({ ...this.form.getRawValue(), mainActivity: this.companyMainActivity });
  }

  private open(step: number): void {
    this.currentStep.set(step);
    void this.content().scrollToTop();
  }

  /** Fills in what the register of companies knows. Without its answer the customer types it. */
  private async getInfoCNPJ(states: Promise<void>): Promise<void> {
    const digits = this.cnpj().replace(/\D/g, '');
    const company = await this.loadingService
      .during(() => within(patience, this.cnpjCompanyService.get(digits)), 'Carregando dados do CNPJ...')
      .finally(() => this.showInputsCompany.set(true));
    if (!company) return;
    this.prefill(company);
    await states;
    const { state } = this.form.controls;
    if (!state.value && this.listStates().some(({ value }) => value === company.uf))
      state.setValue(company.uf ?? '');
  }

  private prefill(company: RegisteredCompany): void {
    this.companyMainActivity = company.atividade_principal?.[0]?.text;
    this.form.patchValue({
      fantasyName: company.fantasia ?? '',
      socialName: company.nome ?? '',
      complement: company.complemento ?? '',
      zipcode: company.cep ?? '',
      phone: company.telefone ?? '',
      address: company.logradouro ?? '',
      number: company.numero ?? '',
      district: company.bairro ?? '',
      city: company.municipio ?? '',
    });
  }

  /** A field that doesn't count is empty and can't be filled. */
  private toggle(name: 'socialNumber' | 'anotherEmploymentRelationship', counts: boolean): void {
    const control = this.form.controls[name];
    control.reset();
    if (counts) control.enable();
    else control.disable();
  }
}

/** The forms carry ids as text. */
function options(list: Choice[]): FieldOption[] {
  return list.map(({ id, name }) => ({ value: String(id), name }));
}
