import { booleanAttribute, Component, computed, input, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { type FormControl, type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { merge, switchMap } from 'rxjs';
import { ModalController } from '../core/modal-controller';
import { oneAtATime } from '../core/one-at-a-time';
import { fieldKind } from './field-kind';
import { fieldMessages } from './field-messages';
import { FieldComponent } from './field/field.component';
import type { CitySearch, FormFieldDescriptor, ServerErrors } from './form.model';

/** Draws a page's form from a list of fields: formats what is typed and says what is wrong. */
@Component({
  selector: 'app-form',
  imports: [FieldComponent, IonCheckbox, IonToggle, ReactiveFormsModule],
  templateUrl: './form.component.html',
  styleUrl: './form.component.scss',
})
export class FormComponent {
  readonly form = input.required<FormGroup>();
  readonly fields = input<FormFieldDescriptor[]>([]);
  /** No screen sets it yet: what the server objects to, by field. */
  readonly errors = input<ServerErrors>();
  /** For a form with a city field. */
  readonly searchCities = input<CitySearch>();
  /** No screen sets it yet: warns a customer who types his first name as the password. */
  readonly validarPassword = input(false, { transform: booleanAttribute });

  private readonly city = signal('');

  private readonly drawn = computed(() =>
    this.fields().map((field) => ({
      ...field,
      kind: fieldKind(field),
      formControl: this.form().get(field.control) as FormControl,
      half: field.type === 'expiration' || field.type === 'nickname',
      options:
        field.type === 'select'
          ? (field.selectData ?? []).map(({ value, display }) => ({ value, name: display }))
          : undefined,
    })),
  );
  /** Emits whenever the customer or the page changes a field, so that the messages are worked out again. */
  private readonly changed = toSignal(
    toObservable(this.drawn).pipe(
      switchMap((fields) =>
        merge(this.form().events, ...fields.map(({ formControl }) => formControl.events)),
      ),
    ),
  );
  protected readonly shown = computed(() => {
    this.changed();
    return this.drawn().map((field) => ({
      ...field,
      messages: fieldMessages(field, this.form(), this.errors(), this.validarPassword()),
    }));
  });
  protected readonly formErrors = computed(() => [this.errors()?.['non_field_errors'] ?? []].flat());

  protected readonly choosingCity = oneAtATime();

  constructor(private readonly modalController: ModalController) {}

  protected chooseCity(): Promise<void> {
    return this.choosingCity.run(async () => {
      const search = this.searchCities();
      if (!search) return;
      const { ChooseCityModal } = await import('./choose-city/choose-city.modal');
      const city = await ChooseCityModal.open(this.modalController, this.city(), search);
      if (!city) return;
      this.city.set(city);
      this.form().get('city')?.setValue(city);
    });
  }
}
