import { Component, computed, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { NavController } from '@ionic/angular/nav-controller';
import { map, of, startWith, switchMap } from 'rxjs';
import { fieldErrors } from '../../shell/form/field/field-errors';

const titles = { 'termos-de-uso': 'Termos de uso', 'politica-de-privacidade': 'Politica de privacidade' };

/** A text that the customer accepts, and the way to it. Without a control its toggle stays on. */
@Component({
  selector: 'app-consent-line',
  imports: [IonToggle, ReactiveFormsModule],
  template: `
    @let label = 'Declaro que li e aceito os ' + title();
    @if (control(); as control) {
      <ion-toggle [attr.aria-label]="label" [formControl]="control" />
    } @else {
      <ion-toggle [attr.aria-label]="label" [checked]="true" [disabled]="true" />
    }
    <div class="v-grow">
      Declaro que li e aceito os
      <button type="button" class="v-link" [class.covers-line]="!control()" (click)="read()">
        {{ title() }}</button>.
      <div aria-live="polite">
        @for (line of lines(); track $index) {
          <p class="v-field-error">{{ line }}</p>
        }
      </div>
    </div>
  `,
  styles: `
    :host {
      position: relative;
      display: flex;
      align-items: center;
      gap: var(--v-3);
    }
    button.v-link {
      display: inline;
      margin-block: -10px;
    }
    .covers-line::after {
      content: '';
      position: absolute;
      inset: 0;
      z-index: 2;
    }
  `,
})
export class ConsentLineComponent {
  readonly text = input.required<keyof typeof titles>();
  readonly control = input<FormControl<boolean>>();

  protected readonly title = computed(() => titles[this.text()]);
  protected readonly lines = toSignal(
    toObservable(this.control).pipe(
      switchMap(
        (control) =>
          control?.events.pipe(
            startWith(undefined),
            map(() => fieldErrors(control)),
          ) ?? of([]),
      ),
    ),
  );

  constructor(private readonly navController: NavController) {}

  protected async read(): Promise<void> {
    await this.navController.navigateForward('/tabs/profile/termos-conditions', {
      queryParams: { id: this.text() },
    });
  }
}
