/*
 * Holds one price signal that starts from storage or from the product's offer price, and that the
 * field and the chips then change. The upper limit is applied whenever the price is set, the lower
 * one only by disabling the button. Confirming first stores the price under `pricesArray`, then
 * dismisses the modal with it, and that is the value `open` resolves to. Every amount is rounded
 * to money before it is compared.
 */
import { Component, computed, input, linkedSignal, resource } from '@angular/core';
import { StorageService } from '../../device/storage.service';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { innerRecordsOf } from '../../shell/core/records-of';
import { MoneyFieldComponent } from '../../shell/form/money-field.component';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { roundMoney } from '../../shell/widgets/money';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { offerPrice } from '../current-price';
import type { Product, ProductId } from '../product.model';

type PricedProduct = Pick<Product, 'id' | 'price' | 'low_price' | 'max_price'>;

/** The price that the seller last chose for a product. */
interface ChosenPrice {
  /**
   * May be a number in one entry and a text in another, so compare it through `isOfProduct`. The
   * price can be a text too, such as "9.90", and is rounded to a number before use.
   */
  id: ProductId;
  price: number | string;
}

/** Lets a seller choose his own unit price, between the product's lowest and its highest. */
@Component({
  selector: 'app-price-variation-modal',
  imports: [ButtonComponent, ButtonEmptyComponent, MoneyFieldComponent, NumberToBRLPipe, SheetComponent],
  templateUrl: './price-variation.modal.html',
  styleUrl: './price-variation.modal.scss',
})
export class PriceVariationModal {
  readonly product = input.required<PricedProduct>();

  protected readonly chips = computed(() => {
    const { low_price, price, max_price } = this.product();
    return [
      { name: 'Mínimo', price: roundMoney(low_price) },
      { name: 'Padrão', price: roundMoney(price) },
      { name: 'Máximo', price: roundMoney(max_price) },
    ];
  });
  /**
   * A missing or zero maximum becomes Infinity, so that `Math.min` leaves the price alone instead
   * of pulling it down to 0.
   */
  protected readonly max = computed(() => roundMoney(this.product().max_price) || Infinity);
  /**
   * Without the rounding, a lowest price of 8.504 would refuse 8.50, although the sheet shows just
   * that as the minimum.
   */
  private readonly min = computed(() => roundMoney(offerPrice(this.product())));
  /**
   * Until the storage has answered, the empty default lets `price` start from the minimum.
   */
  private readonly remembered = resource({
    loader: async () => chosenPricesOf(await this.storage.get('pricesArray')),
    defaultValue: [],
  });
  /**
   * Can be set by hand, but is worked out anew when the remembered prices or the product change.
   * For a range of 8.50 to 12, a remembered 15 gives 12 and no entry gives 8.50. A remembered
   * price under the minimum is kept, and leaves the button disabled.
   */
  protected readonly price = linkedSignal(() => {
    const last = this.remembered.value().find((entry) => this.isOfProduct(entry));
    return Math.min(roundMoney(last?.price) || this.min(), this.max());
  });
  /**
   * Needs no check of the maximum, since both ways of setting the price already cap it.
   */
  protected readonly buttonDisabled = computed(() => this.price() < this.min());
  private readonly changing = oneAtATime();

  constructor(
    private readonly modalController: ModalController,
    private readonly storage: StorageService,
  ) {}

  /** The chosen price, or undefined when the present one is to stay. */
  static open(modals: ModalController, product: PricedProduct): Promise<number | undefined> {
    return openModal(modals, { component: PriceVariationModal, componentProps: { product } });
  }

  /**
   * Lets a low price through on purpose: typing 850 passes 0.08 and 0.85 before it reaches 8.50,
   * and raising those would spoil the typing.
   */
  protected setPrice(price: number): void {
    this.price.set(Math.min(price, this.max()));
  }

  protected changePrice(): Promise<void> {
    return this.changing.run(async () => {
      // Taken once before the waiting, so the stored price and the answered one are the same even
      // if the field changes meanwhile.
      const chosen = { id: this.product().id, price: this.price() };
      // Dropping the product's earlier entries before appending keeps one entry a product, with
      // the latest choice last.
      await this.storage.update<ChosenPrice[]>('pricesArray', (stored) => [
        ...chosenPricesOf(stored).filter((entry) => !this.isOfProduct(entry)),
        chosen,
      ]);
      // Comes after the write: if storing fails, the sheet stays open and gives no answer.
      await this.modalController.dismiss(chosen.price);
    });
  }

  protected async close(): Promise<void> {
    await this.modalController.dismiss();
  }

  /** The index names a product by a text, the catalogue by a number. */
  private isOfProduct({ id }: ChosenPrice): boolean {
    return String(id) === String(this.product().id);
  }
}

/**
 * Both the loading and the update pass through here, so a storage that holds null yet counts as an
 * empty list.
 */
function chosenPricesOf(stored: unknown): ChosenPrice[] {
  return innerRecordsOf<ChosenPrice>(stored, 'id');
}
