/*
 * Collects the data of a person around a CPF that is already known, and emits them once the form
 * is valid. The CPF comes in as an input and is shown read-only; the remaining fields are drawn
 * from `registerFormfields`. An invalid form isn't emitted: `submit` shows the faults and names
 * the missing fields instead. Sending the registration, and the `loading` state that the button
 * shows, belong to the parent.
 */
import { Component, ElementRef, injectAsync, input, type OnInit, output } from '@angular/core';
import { FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { ToastService } from '../../../shell/core/toast.service';
import { flag, text } from '../../../shell/form/controls';
import { FieldComponent } from '../../../shell/form/field/field.component';
import { FormComponent } from '../../../shell/form/form.component';
import type { CitySearch } from '../../../shell/form/form.model';
import { repeats } from '../../../shell/form/repeats';
import { ButtonComponent } from '../../../shell/widgets/button.component';
import { FormValidators } from '../../form-validators';
import { RegisterFooterComponent } from '../register-footer/register-footer.component';
import type { PersonRegistration } from '../registration-body';
import { showFaults, tellMissing } from '../tell-missing';
import { missingPersonFields, registerFormfields } from './person-fields';

/**
 * Called without `this` once they are taken off the class, so they must work without it.
 */
const { ValidarCpf, email, noWhitespaceValidator } = FormValidators;
const { required, requiredTrue, minLength } = Validators;

@Component({
  selector: 'app-person-form',
  imports: [
    ButtonComponent,
    FormComponent,
    IonContent,
    ReactiveFormsModule,
    FieldComponent,
    RegisterFooterComponent,
  ],
  template: `
    <ion-content>
      <form class="v-page" [formGroup]="form">
        <h1>Complete seus dados para continuar o cadastro.</h1>
        <div class="v-stack">
          <app-field label="CPF" placeholder="Digite o CPF" readonly [control]="form.controls.cpf" />
          <app-form [form]="form" [fields]="registerFormfields" [searchCities]="searchCities" />
        </div>
      </form>
    </ion-content>
    <app-register-footer>
      <vendaro-button action="Cadastrar" [loading]="loading()" (click)="submit()" />
    </app-register-footer>
  `,
  styleUrl: '../register-forms.scss',
})
export class PersonFormComponent implements OnInit {
  readonly cpf = input.required<string>();
  readonly loading = input(false);
  /**
   * The parent adds `platformCurrent`, which the form doesn't know.
   */
  readonly register = output<Omit<PersonRegistration, 'platformCurrent'>>();

  protected readonly registerFormfields = registerFormfields;
  /**
   * The names must match the `control` names in `registerFormfields`: for a name that isn't here
   * `form.get` returns null, and the field would silently be absent from the list of missing ones.
   * The lengths count the marks, so a phone needs all 15 characters of "(98) 90000-0001". The
   * repeated e-mail may differ in upper and lower case, the password may not.
   */
  protected readonly form = new FormGroup(
    {
      cpf: text(required, minLength(14), ValidarCpf),
      firstName: text(required),
      lastName: text(required),
      email: text(required, email, noWhitespaceValidator),
      emailClone: text(required, email, noWhitespaceValidator),
      password: text(required, minLength(8)),
      passwordClone: text(required, minLength(8)),
      birthdate: text(required, minLength(10)),
      phone: text(required, minLength(15)),
      city: text(required),
      terms_accepted: flag(requiredTrue),
      whatsapp_terms_accepted: flag(),
      marketing_terms_accepted: flag(),
      contact_terms_accepted: flag(),
    },
    [repeats('email', 'emailClone', { ignoreCase: true }), repeats('password', 'passwordClone')],
  );
  /**
   * The search service is imported when a city is first searched, which keeps it out of the code
   * loaded with the form. `injectAsync` needs an injection context, and a field initializer is
   * one.
   */
  private readonly searchService = injectAsync(() =>
    import('../../../markets/search.service').then((m) => m.SearchService),
  );
  /**
   * An arrow function, because `app-form` gets it as a bare value and calls it without this
   * component as `this`.
   */
  protected readonly searchCities: CitySearch = async (text, page) =>
    (await this.searchService()).searchCities(text, page);

  constructor(
    private readonly host: ElementRef<HTMLElement>,
    private readonly toast: ToastService,
  ) {}

  ngOnInit(): void {
    // The required input can be read from here on, but not in the constructor.
    this.form.controls.cpf.setValue(this.cpf());
  }

  protected async submit(): Promise<void> {
    if (this.form.valid) {
      // `getRawValue` is typed with each control present, while `value` would be a partial type
      // that doesn't fit the output.
      this.register.emit(this.form.getRawValue());
      return;
    }
    showFaults(this.form, this.host.nativeElement);
    await tellMissing(this.toast, missingPersonFields(this.form));
  }
}
