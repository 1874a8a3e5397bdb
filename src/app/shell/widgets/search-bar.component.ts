import {
  booleanAttribute,
  Component,
  computed,
  type ElementRef,
  input,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { closeCircle, searchOutline } from 'ionicons/icons';
import { KeyboardService } from '../../device/keyboard.service';

addIcons({ closeCircle, searchOutline });

/** The field in which the customer types what he looks for. Content put inside replaces its clear button. */
@Component({
  selector: 'vendaro-search-bar',
  imports: [IonIcon],
  template: `
    <ion-icon name="search-outline" aria-hidden="true" />
    <input
      #field
      type="search"
      autocapitalize="off"
      autocomplete="off"
      spellcheck="false"
      [attr.enterkeyhint]="actionKey()"
      [placeholder]="placeholder()"
      [attr.aria-label]="placeholder()"
      [value]="shown()"
      (input)="take(field.value)"
      (change)="typed.set(text())"
      (keyup.enter)="searched.emit(text())"
    />
    <!-- While a button is pressed, the focus stays where it is: else the buttons would move from under the finger. -->
    <ng-content>
      @if (text()) {
        <button
          type="button"
          class="v-icon-btn"
          aria-label="Limpar busca"
          (mousedown)="$event.preventDefault()"
          (click)="clear()"
        >
          <ion-icon name="close-circle" aria-hidden="true" />
        </button>
      }
    </ng-content>
    @if (cancellable()) {
      <button type="button" class="v-link cancel" (mousedown)="$event.preventDefault()" (click)="cancel()">
        Cancelar
      </button>
    }
  `,
  styles: `
    /* Large letters leave room for what is typed. */
    .cancel {
      margin-inline: 8px 14px;
      font-size: min(1em, 5vw);
    }
    :host(:not(:focus-within)) .cancel {
      display: none;
    }
  `,
})
export class SearchBarComponent {
  readonly placeholder = input.required<string>();
  readonly actionKey = input<'search' | 'go'>('search');
  /** While the field has the focus, a button empties and leaves it. */
  readonly cancellable = input(false, { transform: booleanAttribute });
  /** Without the blanks around it: keyboards add one after each word that they suggest. */
  readonly text = model('');
  /** The customer pressed the keyboard's search key. */
  readonly searched = output<string>();
  readonly cleared = output();

  /** What stands in the field. It keeps its blanks until it is left, for the next word may follow. */
  protected readonly typed = signal('');
  protected readonly shown = computed(() =>
    this.typed().trim() === this.text() ? this.typed() : this.text(),
  );

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor(private readonly keyboard: KeyboardService) {}

  focus(): void {
    this.field().nativeElement.focus();
  }

  protected take(typed: string): void {
    this.typed.set(typed);
    this.text.set(typed.trim());
  }

  protected clear(): void {
    this.text.set('');
    this.cleared.emit();
    this.focus();
  }

  protected cancel(): void {
    this.text.set('');
    this.keyboard.hide();
  }
}
