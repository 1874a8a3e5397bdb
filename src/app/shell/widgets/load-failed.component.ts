import { Component, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { alertCircle } from 'ionicons/icons';
import { HttpService } from '../core/http.service';

addIcons({ alertCircle });

/** Stands where a list would, so that a failed read never looks like an empty list. */
@Component({
  selector: 'app-load-failed',
  imports: [IonIcon],
  template: `
    <div class="v-note is-red" role="alert">
      <ion-icon name="alert-circle" aria-hidden="true" />
      <p class="v-grow">
        @if (http.tokenRefused()) {
          Seu acesso expirou, entre novamente para continuar.<br />
          <button type="button" class="v-link" (click)="http.redirectUnauthorized()">Entrar</button>
        } @else {
          Houve um problema ao tentar carregar o conteúdo, verifique sua conexão com a internet e tente
          novamente.<br />
          <button type="button" class="v-link" (click)="retry.emit()">Tentar novamente</button>
        }
      </p>
    </div>
  `,
})
export class LoadFailedComponent {
  readonly retry = output();

  constructor(protected readonly http: HttpService) {}
}
