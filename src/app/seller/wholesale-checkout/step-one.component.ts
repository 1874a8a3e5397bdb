import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { alertCircle, carOutline, cubeOutline, qrCodeOutline } from 'ionicons/icons';
import { CustomerAddressComponent } from './customer-address.component';

addIcons({ alertCircle, carOutline, cubeOutline, qrCodeOutline });

/** The delivery of a wholesale purchase, about which there is nothing to choose. */
@Component({
  selector: 'app-step-one',
  imports: [CustomerAddressComponent, IonIcon],
  template: `
    <p class="v-pick is-on">
      <span class="v-ic"><ion-icon name="car-outline" aria-hidden="true" /></span><b>Receber do entregador</b>
    </p>
    <app-customer-address heading="Entregar em:" />
    <section class="v-card v-stack">
      <h2>Orientações para receber o pedido:</h2>
      <p class="fact">
        <ion-icon name="car-outline" aria-hidden="true" />
        Verifique se o endereço selecionado corresponde ao endereço de entrega pretendido.
      </p>
      <p class="fact">
        <ion-icon name="qr-code-outline" aria-hidden="true" />
        <span
          >Clique em <b>"Histórico de Pedidos”</b> e <b>"Receber Pedido”</b> para apresentar o QR code ao
          motorista.</span
        >
      </p>
      <p class="fact">
        <ion-icon name="cube-outline" aria-hidden="true" />Verifique as mercadorias e aproveite seu pedido!
      </p>
    </section>
    <p class="v-note is-amber">
      <ion-icon name="alert-circle" aria-hidden="true" />
      Importante reforçar que caso o pedido não seja entregue no mesmo dia, será entregue no dia seguinte
      conforme os horários escolhidos.
    </p>
  `,
  styleUrl: '../../checkout/step.scss',
  // Without any control in this step, a keyboard can scroll it only if it takes the focus itself.
  host: { class: 'v-page v-stack', tabindex: '0', role: 'group', 'aria-label': 'Entrega' },
})
export class StepOneComponent {}
