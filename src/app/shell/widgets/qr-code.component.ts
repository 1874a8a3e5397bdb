import { Component, input, resource } from '@angular/core';
import qrcode from 'qrcode';

const side = 256;

/** A text as a QR code, without a quiet zone of its own: leave it some white around. */
@Component({
  selector: 'app-qr-code',
  template: `
    @if (image.hasValue()) {
      <img [src]="image.value()" [alt]="label()" />
    } @else if (image.error()) {
      <p class="v-muted" role="alert">Não foi possível mostrar o QR Code.</p>
    }
  `,
  styles: `
    :host {
      display: grid;
      place-items: center;
      width: 256px;
      max-width: 100%;
      aspect-ratio: 1;
      margin-inline: auto;
    }
    img {
      width: 100%;
      image-rendering: pixelated;
    }
  `,
})
export class QrCodeComponent {
  readonly data = input.required<string>();
  readonly label = input('QR Code');

  /** A PNG, as a data address. */
  readonly image = resource({
    params: () => this.data() || undefined,
    loader: ({ params: data }) =>
      qrcode.toDataURL(data, { width: side, margin: 0, errorCorrectionLevel: 'M' }),
  });
}
