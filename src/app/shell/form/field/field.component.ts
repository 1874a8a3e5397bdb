import {
  booleanAttribute,
  Component,
  computed,
  effect,
  ElementRef,
  input,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { addIcons } from 'ionicons';
import { chevronForwardOutline, eyeOffOutline, eyeOutline, lockClosedOutline } from 'ionicons/icons';
import { switchMap } from 'rxjs';
import type { FieldFormat } from '../field-format';
import { TypedTextDirective } from '../typed-text.directive';
import { fieldErrors } from './field-errors';

addIcons({ chevronForwardOutline, eyeOffOutline, eyeOutline, lockClosedOutline });

let fields = 0;

export interface FieldOption {
  value: unknown;
  name: string;
}

/** A text of one line or of several, or a choice of `options`, and below it what is wrong with it. */
@Component({
  selector: 'app-field',
  imports: [
    IonIcon,
    IonInput,
    IonSelect,
    IonSelectOption,
    IonTextarea,
    ReactiveFormsModule,
    TypedTextDirective,
  ],
  templateUrl: './field.component.html',
  styleUrl: './field.component.scss',
  host: { '(focusin)': 'hasFocus.set(true)', '(focusout)': 'hasFocus.set(false)' },
})
export class FieldComponent {
  readonly control = input.required<FormControl>();
  readonly label = input.required<string>();
  readonly placeholder = input<string>();
  /** The label stands above from the start, so that the placeholder shows. */
  readonly stacked = input(false, { transform: booleanAttribute });
  /** The label is a line of its own over the field. */
  readonly labelAbove = input(false, { transform: booleanAttribute });
  /** The placeholder says enough: only screen readers tell the label. */
  readonly labelHidden = input(false, { transform: booleanAttribute });
  readonly icon = input<string>();
  /** By which password managers know a field. */
  readonly name = input<string>();
  readonly type = input('text');
  /** A button shows and hides a password. */
  readonly eye = input(false, { transform: booleanAttribute });
  /** The eye pictures what a tap does, not how things are: it is open while the text is hidden. */
  readonly eyeShowsAction = input(false, { transform: booleanAttribute });
  readonly revealed = model(false);
  /** The keyboard to ask for, where it isn't that of the type. */
  readonly inputmode = input<string>();
  readonly autocomplete = input<string>();
  readonly maxlength = input<number>();
  /** Takes several lines: has room for so many at first, and grows with the text. */
  readonly rows = input<number>();
  /** In several lines, what the keyboard begins with a capital letter, such as "sentences". */
  readonly autocapitalize = input('none');
  readonly format = input<FieldFormat>();
  /** Shows the text in small letters, as it does with every e-mail address. */
  readonly lowerCase = input(false, { transform: booleanAttribute });
  /** Shows the text in capitals. The form gets it as typed. */
  readonly upperCase = input(false, { transform: booleanAttribute });
  readonly readonly = input(false, { transform: booleanAttribute });
  readonly options = input<readonly FieldOption[]>();
  /** Isn't typed in: a tap asks the page to `pick` a value. */
  readonly picker = input(false, { transform: booleanAttribute });
  readonly pick = output();
  /** Something is being chosen, on a sheet over the page: what the field lacks is said afterwards. */
  readonly choosing = model(false);
  /** What is said under an empty field, in place of "Campo obrigatório." With an empty text, nothing is said. */
  readonly missing = input<string>();
  /** Said once the customer has left the field or a password manager has filled it, after its own errors. */
  readonly mismatch = input('');
  /** All that is said under the field, for a form that has words of its own. */
  readonly messages = input<string[]>();

  protected readonly errorsId = `field-${++fields}`;
  protected readonly hasFocus = signal(false);
  protected readonly lower = computed(() => this.lowerCase() || this.type() === 'email');
  protected readonly keyboard = computed(
    () => this.inputmode() ?? (['email', 'tel'].includes(this.type()) ? this.type() : 'text'),
  );
  /** Emits whenever the control changes, so that its errors are worked out again. */
  private readonly change = toSignal(toObservable(this.control).pipe(switchMap(({ events }) => events)));
  /** What is said under the field. */
  protected readonly lines = computed(() => {
    this.change();
    if (this.choosing()) return [];
    const messages = this.messages();
    if (messages) return messages;
    const control = this.control();
    const errors = fieldErrors(control, this.missing());
    const mismatch = this.mismatch();
    const isDone = control.touched || (!!control.value && !this.hasFocus());
    return isDone && mismatch ? [...errors, mismatch] : errors;
  });

  private readonly input = viewChild(IonInput);
  private readonly textarea = viewChild(IonTextarea);
  private readonly errors = viewChild.required<ElementRef<HTMLElement>>('errors');

  constructor(private readonly host: ElementRef<HTMLElement>) {
    effect(() => {
      const button = this.lines().length > 0 && this.selectButton();
      // An id doesn't reach into the toolkit's element.
      if (button) button.ariaDescribedByElements = [this.errors().nativeElement];
    });
  }

  focus(): void {
    const { nativeElement: host } = this.host;
    host.scrollIntoView({ block: 'center' });
    const input = this.input() ?? this.textarea();
    if (input) void input.setFocus();
    else this.selectButton()?.focus();
  }

  /** Takes the focus first: it would go back to the text that was typed before, whose keyboard would come up. */
  protected askForPick(): void {
    this.host.nativeElement.querySelector('input')?.focus({ preventScroll: true });
    this.pick.emit();
  }

  private selectButton(): HTMLButtonElement | null | undefined {
    return this.host.nativeElement.querySelector('ion-select')?.shadowRoot?.querySelector('button');
  }
}

/** For a refused "next" or "save": marks the wrong ones of a page's `viewChildren` and focuses the first. */
export function showWrongFields(fields: readonly FieldComponent[]): void {
  const wrong = fields.filter((field) => field.control().invalid);
  for (const field of wrong) field.control().markAsTouched();
  wrong.at(0)?.focus();
}
