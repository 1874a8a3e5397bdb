/*
 * Loads one text by the id in the address and shows its title in the header and its markup in the
 * body. A single resource drives the page: the template picks text, failure with a retry, or
 * skeleton from its state. A new id starts a new load.
 */
import { Component, input, resource } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { GenericService } from '../../checkout/generic.service';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { ServerMarkupComponent } from '../../shell/widgets/server-markup.component';

/** A text that the server keeps, such as the terms of use. */
@Component({
  selector: 'vendaro-terms-conditions',
  imports: [HeaderComponent, IonContent, IonSkeletonText, LoadFailedComponent, ServerMarkupComponent],
  template: `
    <vendaro-header backButton [title]="(page.hasValue() && page.value().title) || ''" [HRef]="HRef()" />
    <ion-content>
      <div class="v-page">
        @if (page.hasValue()) {
          <app-server-markup [markup]="page.value().content" />
        } @else if (page.error()) {
          <app-load-failed (retry)="page.reload()" />
        } @else if (page.isLoading()) {
          <ion-skeleton-text role="img" aria-label="Carregando..." animated />
        }
      </div>
    </ion-content>
  `,
  styles: `
    ion-skeleton-text {
      height: 12rem;
    }
    app-server-markup {
      overflow-wrap: anywhere;
      user-select: text;

      ::ng-deep :is(h1, h2, h3) {
        margin-block: var(--v-4) var(--v-2);
        font: var(--v-bold) var(--v-t-lead) / var(--v-l-lead) var(--v-font);
      }
      ::ng-deep :is(p, ul, ol) {
        margin-bottom: var(--v-3);
      }
      ::ng-deep :is(ul, ol) {
        padding-inline-start: var(--v-6);
      }
    }
  `,
})
export class TermsConditionsPage {
  /** From the address. */
  readonly id = input<string>();
  /** No screen sets it yet: where "back" leads when the customer came here directly. */
  readonly HRef = input<string>();

  /**
   * Its value is read in the template only behind `hasValue()`, because reading a resource that
   * has failed throws.
   */
  protected readonly page = resource({
    params: this.id,
    // Does not run while the id is undefined. The resource then stays idle, and the body shows
    // neither skeleton nor failure.
    loader: ({ params: id }) => waitedFor(this.genericPageService.getGenericPage(id)),
  });

  constructor(private readonly genericPageService: GenericService) {}
}
