/*
 * Lists the products of the handed-over pack and records a model for each in a signal that holds a
 * map. When the pack's page opens it as a modal, that signal belongs to the page, so the choices
 * outlive the modal, and closing answers the page with true or false. At an address of its own it
 * works on a private signal and closes by going back.
 */
import { Component, computed, input, signal, type WritableSignal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { ProductListItemService } from '../../products/product-list-item.service';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { nameWithMeasure } from '../parts/product-words';
import { type Model, pictureOf, SelectCustomComponent } from '../parts/select-custom.component';
import { type PackItem, packItems } from './pack-items';

/**
 * The key is the item object itself, not an id. The page and the modal each call `packItems`, so a
 * lookup finds its model only as long as both get the same objects.
 */
export type ChosenModels = WritableSignal<ReadonlyMap<PackItem, Model>>;

/** Asks which model of each product goes into the pack that was handed over. */
@Component({
  selector: 'vendaro-configure-product',
  imports: [
    BackArrowComponent,
    ButtonComponent,
    IonContent,
    IonFooter,
    IonHeader,
    IonTitle,
    IonToolbar,
    SelectCustomComponent,
  ],
  templateUrl: './configure-product.modal.html',
  styles: `
    img {
      object-fit: contain;
    }
    /* In large letters the name goes under the picture, where its words stay whole. */
    .v-row {
      flex-wrap: wrap;
    }
    .v-grow {
      flex-basis: 9rem;
    }
  `,
})
export class ConfigureProductModal {
  /** The pack's page keeps the choice for the next time. At the modal's own address there is no such page. */
  readonly models = input<ChosenModels>();

  /**
   * The computed keeps the signal it made until `models` changes, so the choices survive from one
   * read to the next.
   */
  protected readonly chosen = computed<ChosenModels>(() => this.models() ?? signal(new Map()));
  /**
   * Read once, at construction: a pack has to be handed over before this component is created.
   */
  protected readonly items = packItems(this.productListItemService.selectedPack()!);
  protected readonly nameWithMeasure = nameWithMeasure;
  protected readonly pictureOf = pictureOf;

  constructor(
    private readonly productListItemService: ProductListItemService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  /** True when the pack is to be added. */
  static open(modals: ModalController, models: ChosenModels): Promise<boolean | undefined> {
    return openModal(modals, { component: ConfigureProductModal, componentProps: { models } });
  }

  protected choose(item: PackItem, model: Model): void {
    // A signal compares by identity, so a change inside the old map would reach nobody. A second
    // choice for the same item replaces the first.
    this.chosen().update((models) => new Map(models).set(item, model));
  }

  protected async close({ add }: { add: boolean }): Promise<void> {
    // Only `open` passes `models`, so its presence tells that there is a modal to dismiss.
    if (this.models()) await this.modalController.dismiss(add);
    else this.navController.back();
  }
}
