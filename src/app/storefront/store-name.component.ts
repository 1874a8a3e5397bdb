/*
 * Draws a store's picture and name, and opens the store's information in a modal on a tap. The
 * picture is `imagem` or else `image`, and is left out when both are empty. The name's button is
 * stretched over the whole host by its `::after`, so anything placed inside must be positioned
 * above that layer to take taps of its own.
 */
import { Component, input } from '@angular/core';
import type { Market } from '../markets/market.model';
import { ModalController } from '../shell/core/modal-controller';

/** Heads a store's front, and leads to the store's information. What is put inside stands under the name. */
@Component({
  selector: 'app-store-name',
  template: `
    @if (market().imagem || market().image; as picture) {
      <img class="picture" [src]="picture" [alt]="pictureText()" />
    }
    <div class="v-grow">
      <h1>
        <button type="button" (click)="infoMarket()">{{ market().company_name }}</button>
      </h1>
      <ng-content />
    </div>
  `,
  styles: `
    :host {
      position: relative;
      display: flex;
      align-items: center;
      gap: 10px;
      min-height: var(--v-touch);
      padding-block: var(--v-1);
    }
    .picture {
      flex: none;
      width: 40px;
      height: 40px;
      border-radius: 12px;
      object-fit: cover;
    }
    h1 {
      margin: 0;
      font: var(--v-bold) var(--v-t-lead) / 1.25rem var(--v-font);

      button {
        display: block;
        padding: 0;
        background: none;
        color: inherit;
        font: inherit;
        text-align: start;
        overflow-wrap: anywhere;
      }
      /* A tap on the picture, or on what stands under the name, counts as one on the name. */
      button::after {
        content: '';
        position: absolute;
        inset: 0;
      }
    }
  `,
})
export class StoreNameComponent {
  readonly market = input.required<Market>();
  /**
   * Empty by default, which marks the picture as decoration for screen readers, as the name stands
   * beside it.
   */
  readonly pictureText = input('');

  constructor(private readonly modalController: ModalController) {}

  protected async infoMarket(): Promise<void> {
    // Imported on the first tap, so the modal's code isn't loaded with the store's front. Later
    // taps get the module already loaded.
    const { MarketInfoModal } = await import('../markets/market-info/market-info.modal');
    await MarketInfoModal.open(this.modalController, this.market());
  }
}
