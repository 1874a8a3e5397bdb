import { Component, computed, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { KeyboardService } from '../../device/keyboard.service';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';
import { searchFor } from '../../shell/widgets/without-accents';
import { DepartmentComponent } from '../category-select/department.component';
import type { Shelf } from '../category-select/shelves-of';

/** All departments of a store at a glance, to be found by name. */
@Component({
  selector: 'vendaro-category-list-modal',
  imports: [
    BackArrowComponent,
    DepartmentComponent,
    IonContent,
    IonHeader,
    IonTitle,
    IonToolbar,
    SearchBarComponent,
  ],
  templateUrl: './category-list.modal.html',
  styles: `
    .departments {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(min(6.25rem, 45%), 1fr));
      gap: var(--v-6) var(--v-2);
      justify-items: center;
    }
    p {
      overflow-wrap: anywhere;
    }
  `,
})
export class CategoryListModal {
  readonly categories = input.required<Shelf[]>();
  readonly categoryEletroLayout = input(false);

  protected readonly termSearch = signal('');
  protected readonly shown = computed(() => {
    const isMeant = searchFor(this.termSearch());
    return this.categories().filter(({ name }) => isMeant(name));
  });

  constructor(
    private readonly modalController: ModalController,
    protected readonly keyboard: KeyboardService,
  ) {}

  static open(
    modals: ModalController,
    categories: Shelf[],
    categoryEletroLayout: boolean,
  ): Promise<{ selectedCategory: string } | undefined> {
    return openModal(modals, {
      component: CategoryListModal,
      componentProps: { categories, categoryEletroLayout },
      cssClass: 'modal-full-screentwo',
    });
  }

  protected selectCategory(selectedCategory: string): Promise<boolean> {
    return this.modalController.dismiss({ selectedCategory });
  }

  protected dismiss(): Promise<boolean> {
    return this.modalController.dismiss();
  }
}
