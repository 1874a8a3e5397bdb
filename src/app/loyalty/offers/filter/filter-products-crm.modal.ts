/*
 * Lets the customer tick one category and type two price bounds, then hands the choice back to the
 * page that opened the modal. The fields start from the query that the list is showing. Every way
 * out goes through the modal controller: applying and closing dismiss with an object, which may be
 * empty, while clearing dismisses with nothing. The caller tells the two apart, so an empty object
 * must not be replaced by undefined.
 */
import { Component, input, type OnInit, signal } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import type { CampaignCategory, CampaignItemQuery } from '../../../products/loyalty-offer.model';
import { ModalController } from '../../../shell/core/modal-controller';
import { openModal } from '../../../shell/core/open-modal';
import { HeaderComponent } from '../../../shell/header/header.component';
import { ButtonEmptyComponent } from '../../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../../shell/widgets/button.component';
import { priceBound } from './price-bound';

addIcons({ closeOutline });

/** A field is missing when the customer didn't set it. The list then keeps its former value. */
export type OfferFilter = Pick<CampaignItemQuery, 'price_range' | 'category_id'>;

/** Narrows a store's offers to one category and a range of prices. */
@Component({
  selector: 'vendaro-filter-products-crm',
  imports: [
    ButtonComponent,
    ButtonEmptyComponent,
    HeaderComponent,
    IonCheckbox,
    IonContent,
    IonFooter,
    IonIcon,
    IonInput,
    ReactiveFormsModule,
  ],
  templateUrl: './filter-products-crm.modal.html',
  styles: `
    .pair {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(8rem, 1fr));
      gap: var(--v-2);
    }
    ion-checkbox {
      display: block;
    }
  `,
})
export class FilterProductsCrmModal implements OnInit {
  readonly categories = input.required<CampaignCategory[]>();
  readonly dataCampaignList = input.required<CampaignItemQuery>();

  /**
   * Starts unticked, even when the list is already narrowed to a category. The answer then holds
   * no category_id, and the list keeps the one it has.
   */
  protected readonly categoryChosen = signal<CampaignCategory['id'] | undefined>(undefined);
  /**
   * Reads a constructor parameter while the fields are initialised, so TypeScript must assign
   * parameter properties before field initialisers run.
   */
  protected readonly filterPrice = this.formBuilder.group({ price_start: '', price_end: '' });

  constructor(
    private readonly formBuilder: NonNullableFormBuilder,
    private readonly modalController: ModalController,
  ) {}

  /** Undefined when the customer clears his filter, and with it the list's order. */
  static open(
    modals: ModalController,
    categories: CampaignCategory[],
    dataCampaignList: CampaignItemQuery,
  ): Promise<OfferFilter | undefined> {
    return openModal(modals, {
      component: FilterProductsCrmModal,
      componentProps: { categories, dataCampaignList },
    });
  }

  /**
   * The required inputs can't be read in the constructor, so the fields are filled here. A range
   * of [10, 10.5] shows as "10" and "10.50", and no range leaves both empty.
   */
  ngOnInit(): void {
    const [least, most] = this.dataCampaignList().price_range ?? [];
    this.filterPrice.setValue({ price_start: written(least), price_end: written(most) });
  }

  /**
   * A second tap on the ticked category unticks it.
   */
  protected chooseCat({ id }: CampaignCategory): void {
    this.categoryChosen.update((chosen) => (chosen === id ? undefined : id));
  }

  protected filterDispatch(): Promise<void> {
    const { price_start, price_end } = this.filterPrice.getRawValue();
    const least = priceBound(price_start);
    const most = priceBound(price_end);
    // A range needs both bounds. With "10,50" and an empty field, the answer has no price_range at
    // all, and the list keeps its former range.
    if (least === undefined || most === undefined) return this.close();
    return this.close({ price_range: [least, most] });
  }

  /** Also for the cross, which drops the prices but keeps a ticked category. */
  protected async close(filter: OfferFilter = {}): Promise<void> {
    // Without a category, the key is left out and not set to undefined: the list spreads this
    // answer over its filter, and an undefined value would wipe out the former category.
    const category_id = this.categoryChosen();
    await this.modalController.dismiss(category_id === undefined ? filter : { ...filter, category_id });
  }

  /**
   * Dismisses without data, which the list takes as the wish to clear both filter and order.
   */
  protected async reset(): Promise<void> {
    await this.modalController.dismiss();
  }
}

/** A bound as it stands in its field: "10" or "10.50". */
function written(bound?: number): string {
  // Written with a dot and no thousands separator, so priceBound reads the same number back.
  return bound?.toFixed(Number.isInteger(bound) ? 0 : 2) ?? '';
}
