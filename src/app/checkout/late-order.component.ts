import { Component } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';

/** Takes the place of a checkout's steps while its order may still be answered: nothing can be changed or sent twice. */
@Component({
  selector: 'app-late-order',
  imports: [IonSpinner],
  template: `
    <ion-spinner name="crescent" aria-hidden="true" />
    <h2>Estamos aguardando a confirmação</h2>
    <p>
      Está demorando mais que o normal. Não confirme de novo: avisaremos assim que soubermos, mesmo que você
      saia desta tela.
    </p>
  `,
  // It holds no control by which a keyboard could scroll it.
  host: { class: 'v-empty', role: 'status', tabindex: '0' },
})
export class LateOrderComponent {}
