/*
 * Builds a registration form from one list of field descriptions. That list feeds both the form
 * component and the reactive form group, so a field added to it gets its input and its control
 * together. Submitting runs the loading indicator and then sets `cadastroFeito`.
 */
import { Component, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import { LoadingService } from '../../../shell/core/loading.service';
import { digitsOf, type FieldFormat } from '../../../shell/form/field-format';
import { FormComponent } from '../../../shell/form/form.component';
import type { FormFieldDescriptor } from '../../../shell/form/form.model';
import { HeaderComponent } from '../../../shell/header/header.component';
import { ButtonComponent } from '../../../shell/widgets/button.component';

addIcons({ closeOutline });

const genders = [
  { display: 'Feminino', value: 'feminino' },
  { display: 'Masculino', value: 'masculino' },
  { display: 'Outros', value: 'outros' },
  { display: 'Prefiro não informar', value: 'naoInforma' },
];

/**
 * Cuts the number at 13 digits, so further typing adds nothing.
 */
const rgFormat: FieldFormat = (text) => digitsOf(text).slice(0, 13);

/**
 * The closing `map` gives each field a `control` equal to its `name`, which is the key that the
 * form group uses below.
 */
const registerFormfields: FormFieldDescriptor[] = [
  { name: 'firstname', display: 'Nome', type: 'text', autocomplete: 'given-name' },
  { name: 'lastname', display: 'Sobrenome', type: 'text', autocomplete: 'family-name' },
  { name: 'rg', display: 'RG', type: 'text', inputmode: 'numeric', format: rgFormat },
  { name: 'gender', display: 'Gênero', type: 'select', selectData: genders },
  { name: 'birthdate', display: 'Data de nascimento', type: 'tel', autocomplete: 'bday' },
].map((field) => ({ ...field, control: field.name }));

/** The form of participation. No server takes its data yet, so nothing is sent and no screen leads here. */
@Component({
  selector: 'vendaro-form',
  imports: [ButtonComponent, FormComponent, HeaderComponent, IonContent, IonIcon],
  templateUrl: './form.page.html',
  styles: '.v-empty { padding-block: 0 }',
})
export class FormPage {
  protected readonly registerFormfields = registerFormfields;
  /**
   * Makes one required control for each description, starting as an empty string: the field `rg`
   * gets the control `rg`. The group is therefore invalid until every field is filled in.
   */
  protected readonly registerFormGroup = this.formBuilder.group(
    Object.fromEntries(
      registerFormfields.map(({ control }) => [control, this.formBuilder.control('', Validators.required)]),
    ),
  );
  /**
   * Undefined until the status first changes, because `statusChanges` does not emit the status
   * that the form starts with.
   */
  protected readonly status = toSignal(this.registerFormGroup.statusChanges);
  protected readonly cadastroFeito = signal(false);

  constructor(
    private readonly formBuilder: NonNullableFormBuilder,
    private readonly loading: LoadingService,
    protected readonly navController: NavController,
  ) {}

  /**
   * The flag is set only after the loading indicator's task has resolved; a rejection would leave
   * it false.
   */
  protected async enviarDados(): Promise<void> {
    await this.loading.during(() => Promise.resolve(), 'Cadastrando');
    this.cadastroFeito.set(true);
  }
}
