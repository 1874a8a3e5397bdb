import { Component, input } from '@angular/core';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';
import { AlertsService } from '../core/alerts.service';
import type { PagedList } from '../core/paged-list';

/** Stands under a list, and adds its next page when the customer scrolls near. */
@Component({
  selector: 'app-more-pages',
  imports: [IonInfiniteScroll, IonInfiniteScrollContent],
  template: `
    <ion-infinite-scroll
      #scroll
      [threshold]="threshold()"
      [disabled]="!of().hasMore()"
      (ionInfinite)="loadMore(scroll)"
    >
      <ion-infinite-scroll-content aria-hidden="true" [loadingSpinner]="spinner()" [loadingText]="text()" />
    </ion-infinite-scroll>
  `,
})
export class MorePagesComponent {
  readonly of = input.required<Pick<PagedList<unknown, unknown>, 'hasMore' | 'next'>>();
  /** How near the end: a distance, or a share of the screen. */
  readonly threshold = input('100px');
  readonly spinner = input<'bubbles' | 'dots'>('bubbles');
  readonly text = input<string>();

  constructor(private readonly alertsService: AlertsService) {}

  protected async loadMore(scroll: IonInfiniteScroll): Promise<void> {
    try {
      await this.of().next();
    } catch {
      void this.alertsService.showToast('Houve problemas com sua conexão, tente novamente mais tarde.');
    }
    await scroll.complete();
  }
}
