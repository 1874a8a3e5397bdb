import { Component, input, type OnDestroy, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { checkmarkCircle, closeOutline } from 'ionicons/icons';

addIcons({ checkmarkCircle, closeOutline });

const shownFor = 5000;

/** Greets a new customer over the top of the home tab, and goes by itself. */
@Component({
  selector: 'app-welcome-banner',
  imports: [IonIcon],
  template: `
    <ion-icon name="checkmark-circle" aria-hidden="true" />
    <p class="v-grow">
      Bem Vindo, <b data-clarity-mask="true">{{ name() }}</b><br />Conta criada com sucesso!
    </p>
    <button type="button" class="v-icon-btn" aria-label="Fechar" (click)="closed.emit()">
      <ion-icon name="close-outline" aria-hidden="true" />
    </button>
  `,
  styles: `
    :host {
      position: absolute;
      z-index: 20;
      inset: 0 0 auto;
      display: flex;
      align-items: center;
      gap: var(--v-3);
      padding: calc(var(--v-4) + var(--ion-safe-area-top, 0px)) var(--v-page) var(--v-4);
      border-radius: 0 0 var(--v-r-edge) var(--v-r-edge);
      background: var(--ion-color-success);
      color: var(--ion-color-success-contrast);
    }

    :host > ion-icon {
      font-size: 28px;
    }
  `,
  host: { role: 'status' },
})
export class WelcomeBannerComponent implements OnDestroy {
  readonly name = input<string>();
  readonly closed = output();
  private readonly end = setTimeout(() => this.closed.emit(), shownFor);

  ngOnDestroy(): void {
    clearTimeout(this.end);
  }
}
