/*
 * Takes the customer from a city to a store and on to that store's offers. Each choice is made in
 * a modal whose code is loaded on demand, and its answer is kept in a signal. The store depends on
 * the city, so choosing a city drops the store. The chosen store is also saved through
 * CampaignUserService, because the offer list falls back on the saved store when its address names
 * no store id.
 */
import { Component, computed, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { chevronDownOutline, locationOutline, storefrontOutline } from 'ionicons/icons';
import { UserService } from '../../../account/user.service';
import { stateMap } from '../../../location/city-tabs';
import { CampaignUserService } from '../../../products/campaign-user.service';
import { offersQuery } from '../../../products/offers-query';
import type { CrmMarket } from '../../../products/loyalty-offer.model';
import { ModalController } from '../../../shell/core/modal-controller';
import { oneAtATime } from '../../../shell/core/one-at-a-time';
import { HeaderComponent } from '../../../shell/header/header.component';
import { ButtonComponent } from '../../../shell/widgets/button.component';
import { PictureDirective } from '../../../shell/widgets/picture.directive';
import type { ListedCity } from './state-list';

addIcons({ chevronDownOutline, locationOutline, storefrontOutline });

/** The tab "Descontos": the customer says in which store he buys. */
@Component({
  selector: 'vendaro-cliente-vendaro',
  imports: [ButtonComponent, HeaderComponent, IonContent, IonIcon, PictureDirective],
  templateUrl: './cliente-vendaro.page.html',
  styles: `
    .v-empty {
      padding: var(--v-2) 0;
    }
    h1 {
      color: var(--v-ink);
      text-wrap: balance;
      font: var(--v-regular) var(--v-t-title) / var(--v-l-title) var(--v-font);
    }
    .v-pick:disabled {
      opacity: 0.45;
    }
    .v-pick > ion-icon {
      flex: none;
      font-size: 18px;
    }
    vendaro-button {
      margin-top: var(--v-2);
    }
  `,
})
export class ClienteVendaroPage {
  protected readonly city = signal<ListedCity | undefined>(undefined);
  protected readonly market = signal<CrmMarket | undefined>(undefined);
  /**
   * Follows the city's own state. That also holds for a city picked under "Brasil", since
   * stateList writes the state's code into each city.
   */
  protected readonly map = computed(() => stateMap(this.city()?.uf));
  /**
   * Guards openOffers, whose waits leave time for a second tap.
   */
  private readonly leaving = oneAtATime();

  constructor(
    private readonly campaignUserService: CampaignUserService,
    private readonly userService: UserService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  protected async chooseCity(): Promise<void> {
    const { ListCityModal } = await import('./list-city.modal');
    const city = await ListCityModal.open(this.modalController);
    // Closing the modal without a choice keeps the former city and store.
    if (!city) return;
    this.city.set(city);
    // The former store belongs to the former city's list, so it must not stay chosen beside the
    // new city.
    this.market.set(undefined);
  }

  protected async chooseMarket(): Promise<void> {
    const { ListMarketModal } = await import('./list-market.modal');
    // Without a city the modal still needs a list for its required input, so it gets an empty one
    // and shows that there are no hits.
    const market = await ListMarketModal.open(this.modalController, this.city()?.markets ?? []);
    if (!market) return;
    this.market.set(market);
    // Saved at once, not only when the offers are opened.
    await this.campaignUserService.setCampaignMarketSelected(market);
  }

  protected openOffers(): Promise<void> {
    return this.leaving.run(async () => {
      // Read once at the start, so that the store that is saved and the store in the address are
      // the same even if the signal changes during the waits.
      const market = this.market();
      if (!market) return;
      // Stored again, since the home tab or a message may have stored another store after the customer chose this one.
      await this.campaignUserService.setCampaignMarketSelected(market);
      // The user is asked for at the moment of leaving, so the address is made for whoever is
      // signed in then.
      const user = await this.userService.getCurrentUser();
      await this.navController.navigateForward('/cliente-vendaro/productlist-crm', {
        queryParams: offersQuery(market, user),
      });
    });
  }
}
