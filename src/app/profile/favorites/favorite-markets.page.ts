import { TitleCasePipe } from '@angular/common';
import { Component, input, resource } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { heartOutline, star } from 'ionicons/icons';
import { MarketDirectoryService } from '../../markets/market-directory.service';
import type { Market } from '../../markets/market.model';
import { OpenMarketService } from '../../markets/open-market.service';
import { openingStatus } from '../../markets/opening-status';
import { LoadingService } from '../../shell/core/loading.service';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';

addIcons({ heartOutline, star });

const openingTexts: Partial<Record<string, string>> = {
  open: 'Aberto',
  closed: 'Fechado',
  not_available: 'Horário de funcionamento não disponível',
};

/** The customer's favourite stores, as a tab's first page or as one of the profile's. No screen leads here. */
@Component({
  selector: 'app-favorite-market, orvo-favorites',
  imports: [
    HeaderComponent,
    IonButton,
    IonContent,
    IonIcon,
    IonSkeletonText,
    LoadFailedComponent,
    TitleCasePipe,
  ],
  templateUrl: './favorite-markets.page.html',
  styleUrl: './favorite-markets.page.scss',
})
export class FavoriteMarketsPage {
  /** From the route. */
  readonly inTab = input<boolean>();

  protected readonly five = [1, 2, 3, 4, 5];
  protected readonly places = resource({
    loader: async () => (await waitedFor(this.marketDirectory.getFavorites())).results,
  });

  private readonly inviting = oneAtATime();

  constructor(
    private readonly marketDirectory: MarketDirectoryService,
    private readonly openMarket: OpenMarketService,
    private readonly loading: LoadingService,
  ) {}

  protected openingText(market: Market): string | undefined {
    return openingTexts[openingStatus(market) ?? ''];
  }

  protected async navigateToMarketDetail(market: Market): Promise<void> {
    await this.openMarket.open(market);
  }

  /** Only shows a wait: no server takes invitations. */
  protected inviteMarket(): Promise<void> {
    const moment = () => new Promise<void>((resolve) => setTimeout(resolve, 1500));
    return this.inviting.run(() => this.loading.during(moment, 'Convidando mercado...'));
  }
}
