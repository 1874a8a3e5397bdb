/*
 * Loads the products of one discount list, keeps which of them are ticked and in what quantity,
 * and sends the chosen ones to the cart. Its state is a chain of signals: the loaded detail feeds
 * the rows sorted by price and the initial selection, and the selection joined with the quantities
 * gives the chosen products. Both the totals and the request of buy() are built from these. The
 * handlers of the checkboxes and of the quantity steps write to the selection and the quantities,
 * and the rest follows by itself.
 */
import { Component, computed, input, linkedSignal, resource, signal } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { addOutline, closeOutline, cubeOutline, documentTextOutline, removeOutline } from 'ionicons/icons';
import { AddingService } from '../../../cart/adding.service';
import { CartService } from '../../../cart/cart.service';
import { LinePictureComponent } from '../../../cart/line-picture.component';
import { VisitService } from '../../../markets/visit.service';
import { ModalController } from '../../../shell/core/modal-controller';
import { oneAtATime } from '../../../shell/core/one-at-a-time';
import { openModal } from '../../../shell/core/open-modal';
import { valueOf } from '../../../shell/core/read-value';
import { waitedFor } from '../../../shell/core/waited-for';
import { ButtonComponent } from '../../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../../shell/widgets/load-failed.component';
import { NumberToBRLPipe } from '../../../shell/widgets/number-to-brl.pipe';
import { ListSortComponent, type SortKey } from '../../../storefront/list-sort/list-sort.component';
import type { DiscountList, DiscountListDetail, DiscountListItem } from '../../discount.model';
import { SalesCatalogueService } from '../../sales-catalogue.service';
import type { DiscountQuery } from '../../sales-of-force.service';
import { confirmRemoval } from '../confirm-removal';
import { listTotals, pricedList } from './list-rules';

addIcons({ addOutline, closeOutline, cubeOutline, documentTextOutline, removeOutline });

/** An `ion-checkbox`. A tap changes its tick at once, so a tick that isn't to stay is put back by hand. */
interface Box {
  checked: boolean;
}

/** The salesperson chooses products and quantities of a discount list, and puts them into the customer's cart. */
@Component({
  selector: 'app-detail-progressive-list-discount',
  imports: [
    ButtonComponent,
    IonCheckbox,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonSkeletonText,
    IonTitle,
    IonToolbar,
    LinePictureComponent,
    ListSortComponent,
    LoadFailedComponent,
    NumberToBRLPipe,
  ],
  templateUrl: './list-detail.modal.html',
  styleUrl: './list-detail.modal.scss',
})
export class ListDetailModal {
  readonly discount_detail = input.required<DiscountList>();
  readonly query = input.required<DiscountQuery>();

  /** Such as "31/12/2026", taken from the text: a Date without a time would show the day before here. */
  protected readonly endDate = computed(() => {
    // Only the start of the text is matched, so a time after the date doesn't matter. A text that
    // doesn't begin with year, month and day gives null instead of a wrong date.
    const date = /^(\d{4})-(\d\d)-(\d\d)/.exec(this.discount_detail().end_date);
    return date && `${date[3]}/${date[2]}/${date[1]}`;
  });
  protected readonly products = resource({
    // A new query loads the list again. The loader also reads discount_detail, but a resource
    // tracks only what is read in params.
    params: () => this.query(),
    loader: ({ params }) => waitedFor(this.getDetailProgressiveDiscount(params)),
  });
  private readonly detail = computed(() => valueOf(this.products));
  protected readonly sort = signal<SortKey | null>('priceAsc');
  /**
   * Sorts a copy, because sort() works in place and would reorder the loaded array itself. Without
   * a sort key the order is ascending too.
   */
  protected readonly sorted = computed(() => {
    const direction = this.sort() === 'priceDesc' ? -1 : 1;
    return [...(this.detail()?.products ?? [])].sort((one, other) => direction * (one.price - other.price));
  });
  /** In the order of the request: the product that was ticked last stands last. */
  protected readonly selectedProducts = linkedSignal(() => this.detail()?.products ?? []);
  /**
   * Comparing lengths is enough, since the selection holds only products of the loaded list and
   * none of them twice. An empty list therefore counts as fully selected.
   */
  protected readonly allSelected = computed(() => this.selectedProducts().length === this.sorted().length);
  /** A product keeps its quantity while it is not selected. */
  private readonly quantities = signal<Partial<Record<string, number>>>({});
  /**
   * These are new objects with the quantity added. Don't put them into the selection, where
   * products are recognised by identity.
   */
  private readonly chosen = computed(() =>
    this.selectedProducts().map((item) => ({ ...item, quantity: this.quantityOf(item) })),
  );
  protected readonly totals = computed(() => {
    const detail = this.detail();
    return detail && listTotals(detail, this.chosen());
  });
  /**
   * Null stands for a list without a minimum as well as for one not loaded yet. The handlers below
   * count both as 0.
   */
  private readonly minimum = computed(() => this.detail()?.min_items_quantity ?? null);
  protected readonly buying = oneAtATime();

  constructor(
    private readonly catalogue: SalesCatalogueService,
    private readonly visits: VisitService,
    private readonly cartService: CartService,
    private readonly adding: AddingService,
    private readonly modalController: ModalController,
  ) {}

  /**
   * The keys of componentProps have to match the names of the two required inputs.
   */
  static open(
    modals: ModalController,
    discount_detail: DiscountList,
    query: DiscountQuery,
  ): Promise<undefined> {
    return openModal(modals, { component: ListDetailModal, componentProps: { discount_detail, query } });
  }

  /**
   * Compares by identity, which works because sorting copies the array but not the products in it.
   */
  protected isSelected(item: DiscountListItem): boolean {
    return this.selectedProducts().includes(item);
  }

  protected quantityOf({ objectID, min_quantity }: DiscountListItem): number {
    return this.quantities()[objectID] ?? min_quantity;
  }

  protected changeQuantity(item: DiscountListItem, step: 1 | -1): void {
    // A step down stops at the product's minimum: with a minimum of 6 and a quantity of 6, max(6,
    // 5) stays 6. There is no upper limit here.
    const quantity = Math.max(item.min_quantity, this.quantityOf(item) + step);
    this.quantities.update((quantities) => ({ ...quantities, [item.objectID]: quantity }));
  }

  protected async selectAll(box: Box): Promise<void> {
    if (box.checked) {
      // The current order by price becomes the order of the request as well.
      this.selectedProducts.set(this.sorted());
      return;
    }
    // A selection that is no larger than the minimum is cleared without a question. With a minimum
    // of 3, three ticked products go at once, while four lead to the confirmation below.
    if (this.selectedProducts().length <= (this.minimum() ?? 0)) {
      this.selectedProducts.set([]);
      return;
    }
    if (await confirmRemoval(this.modalController, this.minimum())) {
      this.selectedProducts.update((selected) => selected.filter(({ is_required }) => is_required));
    }
    // Sets the tick from the selection after either answer. It comes back if the removal was
    // declined, and also if every product is required and so none was removed.
    box.checked = this.allSelected();
  }

  protected async toggleSelection(box: Box, item: DiscountListItem): Promise<void> {
    // Used for ticking too: taking the product out before appending it keeps it from standing in
    // the selection twice.
    const others = (selected: DiscountListItem[]) => selected.filter((other) => other !== item);
    if (box.checked) {
      this.selectedProducts.update((selected) => [...others(selected), item]);
      return;
    }
    // A list that lacks products already would get still further from its discount.
    const lacksProducts = this.selectedProducts().length < (this.minimum() ?? 0);
    // With a minimum of 3, unticking one of three products asks nothing, but unticking one of two
    // does.
    if (lacksProducts && !(await confirmRemoval(this.modalController, this.minimum()))) {
      box.checked = true;
      return;
    }
    // The update works on the selection as it is after the dialog, not on the one read before it.
    this.selectedProducts.update(others);
  }

  protected buy(): Promise<void> {
    return this.buying.run(async () => {
      const campaign_id = this.discount_detail().id;
      const products = this.chosen().map(({ objectID, quantity, additionals }) => ({
        id: objectID,
        quantity,
        // Sent back just as the server has listed them.
        additionals: additionals as number[] | undefined,
        reference: '',
      }));
      // Read once, so that the wish and the request name the same buyer even if the visit changes
      // in between.
      const buyer = this.visits.buyer();
      const wish = { buyer, about: { name: `list ${campaign_id}` } };
      // Only defined here and handed over; adding.add() gets it as the step that sends the
      // request.
      const send = () =>
        this.cartService.add(buyer, { campaign_id, price_table: buyer.customer?.state, products });
      // The modal closes only after a successful addition. Otherwise it stays open with selection
      // and quantities as they were.
      const isAdded = await this.adding.add(wish, products, send, 'Adicionando lista ao carrinho');
      if (isAdded) await this.dismiss();
    });
  }

  protected async dismiss(): Promise<void> {
    await this.modalController.dismiss();
  }

  private async getDetailProgressiveDiscount({
    marketId,
    priceTable,
    document,
  }: DiscountQuery): Promise<DiscountListDetail> {
    const { id } = this.discount_detail();
    // Taken before the request, so that the list is asked for and priced for the same buyer.
    const buyer = this.visits.buyer();
    return pricedList(
      await this.catalogue.getDetailProgressiveDiscount(marketId, buyer.customer, priceTable, id, document),
      buyer,
    );
  }
}
