/*
 * Shows a strip of brands or industries for one customer and leads from there to the dialogs. The
 * chosen tab and the customer together decide what is read, so a change of either loads the strip
 * anew. A tap on a logo opens the detail dialog directly, while the link below opens the full
 * list, which hands its chosen maker to the same detail dialog. What that dialog answers decides
 * whether the full list comes back.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, input, resource, signal } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import type { SellerCustomer } from '../../account/user.model';
import { ModalController } from '../../shell/core/modal-controller';
import { waitedFor } from '../../shell/core/waited-for';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { SalesCatalogueService } from '../sales-catalogue.service';
import { TabStripComponent } from '../tab-strip.component';
import { AllBrandsModal } from './all-brands.modal';
import { DetailBrandModal } from './detail-brand.modal';
import { MakerLogoComponent } from './maker-logo.component';
import { type ChosenMaker, chosenMaker, longestName, type MakerKind, makerKinds, readMakers } from './makers';

/** The first brands or industries that may be sold to the customer, and the way to all of them. */
@Component({
  selector: 'app-filter-brand-industry',
  imports: [IonSkeletonText, LoadFailedComponent, MakerLogoComponent, TabStripComponent, TitleCasePipe],
  template: `
    @let kind = filterSelected();
    <app-tab-strip [tabs]="filters" [(chosen)]="filterSelected" />
    <div class="logos">
      @if (brands.hasValue()) {
        <div class="v-strip">
          @for (maker of brands.value(); track maker.id) {
            <app-maker-logo
              [name]="maker.name.slice(0, longestName) | titlecase"
              [image]="maker.image"
              (click)="openBrandDetail(chosenMaker(kind, maker))"
            />
          }
        </div>
      } @else if (brands.error()) {
        <app-load-failed (retry)="readAgain()" />
      } @else {
        <ion-skeleton-text animated role="status" aria-label="Carregando" />
      }
    </div>
    <button type="button" class="v-link" (click)="openModalAllBrand(kind)">
      Ver todas as {{ kind.toLowerCase() }}
    </button>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
    }
    .logos {
      min-height: calc(66px + 2 * var(--v-l-small));
      margin-top: var(--v-3);
    }
    ion-skeleton-text {
      height: 60px;
    }
    .v-link {
      align-self: end;
    }
  `,
})
export class FilterBrandIndustryComponent {
  readonly customer = input.required<SellerCustomer>();

  /**
   * The tab labels are also the values of MakerKind, so a tab's text can be passed on as the kind
   * without a mapping.
   */
  protected readonly filters = makerKinds;
  protected readonly filterSelected = signal<MakerKind>('Marcas');
  /**
   * No page is passed to readMakers, so the strip shows what page 1 holds.
   */
  protected readonly brands = resource({
    params: () => ({ customer: this.customer(), kind: this.filterSelected() }),
    loader: ({ params }) => waitedFor(readMakers(this.catalogue, params.customer, params.kind)),
  });
  /**
   * A template reaches members of its class but not imports, so the function and the constant
   * below are exposed as fields.
   */
  protected readonly chosenMaker = chosenMaker;
  /**
   * The strip cuts a name to 20 characters without adding dots, unlike shortName.
   */
  protected readonly longestName = longestName;

  constructor(
    private readonly catalogue: SalesCatalogueService,
    private readonly modalController: ModalController,
  ) {}

  /**
   * Repeats the read with the same customer and kind, so the chosen tab is kept.
   */
  readAgain(): void {
    this.brands.reload();
  }

  /** True when the salesperson came back by the arrow, false when he went on to a product or the cart. */
  async openBrandDetail(maker: ChosenMaker): Promise<boolean> {
    const answer = await DetailBrandModal.open(this.modalController, this.customer(), maker);
    // The answer is undefined when the dialog closed without data, which counts as having gone on.
    return answer?.action === 'dismiss';
  }

  /** The list closes when a brand opens, so the way back from the brand opens it again. */
  protected async openModalAllBrand(filterBy: MakerKind): Promise<void> {
    // Resolves once the list has closed, so the two dialogs are opened one after the other, not
    // stacked.
    const maker = await AllBrandsModal.open(this.modalController, this.customer(), filterBy);
    if (!maker) return;
    const cameBack = await this.openBrandDetail(maker);
    // Calls itself for another round. The rounds end when the list closes without a choice, or
    // when the brand's dialog is left for a product or the cart.
    if (cameBack) await this.openModalAllBrand('Marcas');
  }
}
