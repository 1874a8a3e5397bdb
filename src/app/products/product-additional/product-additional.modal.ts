/*
 * Shows a product with its extra services and resolves to one of three answers: the ids of the
 * ticked services, an empty list for the product alone, or undefined when the sheet is closed. The
 * ticks live in one signal, which is rebuilt from the product's own list at each change. Prices
 * are only shown here; the caller gets ids and no amounts.
 */
import { Component, computed, input, signal } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { sumOf } from '../../shell/widgets/money';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { offerPrice } from '../current-price';
import type { AdditionalService, Product } from '../product.model';

type ProductWithServices = Pick<Product, 'image' | 'name' | 'price' | 'low_price' | 'additionals'>;

/** Asks which services, such as assembly, go into the cart with a product. */
@Component({
  selector: 'orvo-product-additional-modal',
  imports: [
    BackArrowComponent,
    ButtonComponent,
    ButtonEmptyComponent,
    IonCheckbox,
    IonContent,
    IonFooter,
    IonHeader,
    IonToolbar,
    NumberToBRLPipe,
  ],
  templateUrl: './product-additional.modal.html',
  styleUrl: './product-additional.modal.scss',
})
export class ProductAdditionalModal {
  readonly product = input.required<ProductWithServices>();
  /** In reais, off the product's price. */
  readonly discount = input(0);

  /**
   * The discount comes off the offer price, not the regular one: for 100 lowered to 90 and a
   * discount of 5 this is 85.
   */
  protected readonly productValue = computed(() => offerPrice(this.product()) - this.discount());
  /**
   * Either reason is enough for the regular price to be shown struck through; a low price of null
   * or 0 is none.
   */
  protected readonly isLowered = computed(() => !!this.product().low_price || this.discount() > 0);
  /**
   * Holds the very objects of the product's `additionals`, because `tick` compares by identity; a
   * copy would not be recognised.
   */
  protected readonly ticked = signal<AdditionalService[]>([]);

  constructor(private readonly modalController: ModalController) {}

  /** The ids of the wanted services, which may be none; undefined when the product is not to be added. */
  static open(
    modals: ModalController,
    product: ProductWithServices,
    discount = 0,
  ): Promise<number[] | undefined> {
    return openModal(modals, {
      component: ProductAdditionalModal,
      componentProps: { product, discount },
      cssClass: 'modal-full-screen',
    });
  }

  /** What the product costs with this one service, whatever else is ticked. */
  protected calculateTotal(service: AdditionalService): number {
    // A service's price may be a text: 100 and "89.90" have to give 189.90, where a plain plus
    // would join them.
    return sumOf(this.productValue(), service.price);
  }

  /**
   * Filters the whole list instead of adding or removing one entry, which keeps the list's order
   * and rules out duplicates. With the second service ticked, ticking the first yields first,
   * second.
   */
  protected tick(service: AdditionalService, wanted: boolean): void {
    this.ticked.update((ticked) =>
      this.product().additionals.filter((one) => (one === service ? wanted : ticked.includes(one))),
    );
  }

  protected async add(): Promise<void> {
    await this.modalController.dismiss(this.ticked().map(({ id }) => id));
  }

  /**
   * The empty list still means that the product is wanted, so it must not be swapped for
   * undefined, which stands for giving up.
   */
  protected async addProductOnly(): Promise<void> {
    await this.modalController.dismiss([]);
  }

  /**
   * Dismisses without data, whatever is ticked, so `open` resolves to undefined.
   */
  protected async close(): Promise<void> {
    await this.modalController.dismiss();
  }
}
