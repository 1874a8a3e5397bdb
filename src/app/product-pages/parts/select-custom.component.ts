/*
 * Offers a product and its references as a row of picture buttons. The choice isn't kept here: a
 * tap emits the model, and the mark moves only when the parent hands it back as the selected one.
 */
import { Component, computed, input, output } from '@angular/core';
import type { Product, ProductId } from '../../products/product.model';

/** One of a product's models, or the product itself. */
export interface Model {
  /**
   * Decides which button is marked, so two models with the same id would both be marked.
   */
  id: ProductId;
  reference_description?: string;
  resized_image?: { image_h200: string } | null;
  url?: string;
  image?: string;
}

/**
 * The resized picture wins. Empty texts are skipped like missing ones, and the placeholder at the
 * end ensures that there is a source.
 */
export function pictureOf({ resized_image, url, image }: Model): string {
  return resized_image?.image_h200 || url || image || 'assets/imgs/icons/notImage.png';
}

/** The models of a product. The product itself comes first, and is marked while nothing is chosen. */
@Component({
  selector: 'vendaro-select-custom',
  template: `
    @if (references().length > 1) {
      <p class="v-label">Selecione o modelo:</p>
      <div class="v-strip" role="group" aria-label="Modelos">
        @for (model of references(); track $index) {
          @let isOn = model.id === (selected() ?? product()).id;
          <button
            type="button"
            class="v-pick"
            [class.is-on]="isOn"
            [attr.aria-pressed]="isOn"
            (click)="referenceSelectedEvent.emit(model)"
          >
            <img
              [src]="pictureOf(model)"
              [alt]="model.reference_description || product().name"
              width="56"
              height="56"
            />
          </button>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    :host(:empty) {
      display: none;
    }
    .v-pick {
      width: auto;
      padding: var(--v-2);
    }
    img {
      object-fit: contain;
    }
  `,
})
export class SelectCustomComponent {
  readonly product = input.required<Product>();
  readonly selected = input<Model>();
  readonly referenceSelectedEvent = output<Model>();

  /**
   * A product without references gives a list of one, for which the template draws nothing. Two
   * references give three buttons.
   */
  protected readonly references = computed<Model[]>(() => [
    this.product(),
    ...(this.product().references ?? []),
  ]);
  protected readonly pictureOf = pictureOf;
}
