import { Injectable } from '@angular/core';
import { UserService } from '../../account/user.service';
import type { Location } from '../../location/location.model';
import type { Page } from '../../shell/core/paged-list';
import { MarketAlgoliaService } from '../market-algolia.service';
import { MarketPlaceService } from '../market-place.service';
import type { ListedMarket } from '../market.model';
import { withDistance } from '../with-distance';
import { isLastPage, marketsPerPage } from './is-last-page';

export interface Question {
  location: Location;
  categoryId: string;
  text: string;
}

/** The city id of a place that the group doesn't serve: no store has it. */
const unknownCity = '000';

@Injectable({ providedIn: 'root' })
export class MarketListReadsService {
  constructor(
    private readonly marketPlace: MarketPlaceService,
    private readonly marketAlgoliaService: MarketAlgoliaService,
    private readonly userService: UserService,
  ) {}

  async page(
    { location, categoryId, text }: Question,
    page: number,
    channel: { dover: boolean; notListMarket: boolean; isModalDover: boolean },
  ): Promise<Page<ListedMarket>> {
    const city = await this.marketPlace.cityOf(location);
    const answer = await this.marketAlgoliaService.search({
      query: text,
      categoryId,
      cityId: city?.id ?? unknownCity,
      page,
      hitsPerPage: marketsPerPage,
      location,
      ...channel,
    });
    return { items: answer.hits.map((market) => withDistance(market, location)), last: isLastPage(answer) };
  }

  async isPartner(): Promise<boolean> {
    const [profile, partners] = await Promise.all([
      this.userService.getProfile().catch(() => undefined),
      this.userService.getStorageSocinda(),
    ]);
    const approved = profile?.c2c_seller && profile.c2c_status === 'Aprovado';
    return !!approved && !!partners?.c2c_enabled;
  }
}
