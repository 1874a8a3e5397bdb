import { Component, input } from '@angular/core';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { logFailure } from '../core/log-failure';
import { oneAtATime } from '../core/one-at-a-time';
import type { PagedList } from '../core/paged-list';
import { LoadFailedComponent } from './load-failed.component';

/** Stands under a list, and adds its next page when the customer scrolls near. A page that fails is told there. */
@Component({
  selector: 'app-more-pages',
  imports: [IonInfiniteScroll, IonInfiniteScrollContent, IonSpinner, LoadFailedComponent],
  template: `
    @if (retrying.busy()) {
      <ion-spinner [name]="spinner()" aria-label="Carregando" />
    } @else if (of().stuck()) {
      <app-load-failed (retry)="retry()" />
    }
    <ion-infinite-scroll
      #scroll
      [threshold]="threshold()"
      [disabled]="!of().hasMore() || of().stuck()"
      (ionInfinite)="loadMore(scroll)"
    >
      <ion-infinite-scroll-content aria-hidden="true" [loadingSpinner]="spinner()" [loadingText]="text()" />
    </ion-infinite-scroll>
  `,
  styles: `
    :host {
      display: block;
    }
    app-load-failed {
      display: block;
      margin-block: var(--v-4);
    }
    ion-spinner {
      display: block;
      margin: var(--v-4) auto;
    }
  `,
})
export class MorePagesComponent {
  readonly of = input.required<Pick<PagedList<unknown, unknown>, 'hasMore' | 'stuck' | 'next'>>();
  /** How near the end: a distance, or a share of the screen. */
  readonly threshold = input('100px');
  readonly spinner = input<'bubbles' | 'dots'>('bubbles');
  readonly text = input<string>();

  protected readonly retrying = oneAtATime();

  protected async loadMore(scroll: IonInfiniteScroll): Promise<void> {
    await this.addPage();
    await scroll.complete();
  }

  protected retry(): Promise<void> {
    return this.retrying.run(() => this.addPage());
  }

  private async addPage(): Promise<void> {
    await this.of().next().catch(logFailure('Next page'));
  }
}
