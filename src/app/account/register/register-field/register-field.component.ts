/*
 * Shows one control of a form as a text input or a choice, together with its errors. The control
 * belongs to the parent and isn't built on signals, so its events are turned into one that makes
 * `errors` compute again.
 */
import { booleanAttribute, Component, computed, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { switchMap } from 'rxjs';
import type { FieldFormat } from '../../../shell/form/field-format';
import { FormatDirective } from '../../../shell/form/format.directive';
import { fieldErrors } from './field-errors';

/**
 * Shared by all instances of the component, so that no two get the same id.
 */
let fields = 0;

export interface FieldOption {
  value: string;
  name: string;
}

/** A text or, with `options`, a choice, and below it what is wrong with it. */
@Component({
  selector: 'app-register-field',
  imports: [IonInput, IonSelect, IonSelectOption, FormatDirective, ReactiveFormsModule],
  templateUrl: './register-field.component.html',
  styles: ':host { display: block }',
})
export class RegisterFieldComponent {
  readonly control = input.required<FormControl<string>>();
  readonly label = input.required<string>();
  readonly placeholder = input('');
  /** By which password managers know a field. */
  readonly name = input<string>();
  readonly type = input<'text' | 'email' | 'password'>('text');
  readonly autocomplete = input('off');
  /** Asks for the keyboard with digits. */
  readonly numeric = input(false, { transform: booleanAttribute });
  readonly readonly = input(false, { transform: booleanAttribute });
  readonly format = input<FieldFormat>();
  readonly options = input<readonly FieldOption[]>();
  /** Said after the field's own errors. */
  readonly mismatch = input('');

  /**
   * The first field gets "register-field-1", the next "register-field-2".
   */
  protected readonly errorsId = `register-field-${++fields}`;
  /**
   * `switchMap` drops the events of the old control when the parent passes another one.
   */
  private readonly change = toSignal(toObservable(this.control).pipe(switchMap(({ events }) => events)));
  protected readonly errors = computed(() => {
    // Read only for the dependency. Without it the errors would be computed again just when the
    // control is replaced, not when its value or status changes.
    this.change();
    return fieldErrors(this.control());
  });
}
