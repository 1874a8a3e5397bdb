import { Injectable } from '@angular/core';
import type { CreditLimit, ExternalSaleProfile, SellerCustomer, User } from '../account/user.model';
import { UserService } from '../account/user.service';
import { AddressService } from '../location/address.service';
import { CurrentLocationService } from '../location/current-location.service';
import type { Address, Location } from '../location/location.model';
import { ufOf } from '../location/uf-of';
import { failureOf } from '../shell/core/http-failure';
import { logFailure } from '../shell/core/log-failure';
import { ToastService } from '../shell/core/toast.service';
import { longestWait, patience, waitedFor } from '../shell/core/waited-for';
import { type Buyer, buyerOf, noVisit } from './buyer';
import { CampaignPricesService, type CampaignProducts } from './campaign-prices.service';
import type { Market } from './market.model';
import type { Answers, Visit } from './visit.model';
import { asWholesale, sellsWholesale } from './wholesale';

/** In milliseconds: for what a store can't do without. The other half is left for the store's record, which comes before. */
export const longestRead = longestWait / 2;

/** Asks the servers for all that a visit to a store needs and that no customer has to be asked for. */
@Injectable({ providedIn: 'root' })
export class VisitReaderService {
  constructor(
    private readonly userService: UserService,
    private readonly addressService: AddressService,
    private readonly currentLocationService: CurrentLocationService,
    private readonly campaignPrices: CampaignPricesService,
    private readonly toast: ToastService,
  ) {}

  /**
   * Fails where a company buys for itself and its record can't be read: as an ordinary customer, it would see other
   * amounts than it is charged. All else that can't be read is left out.
   */
  async read(store: Market, answers: Answers): Promise<Omit<Visit, 'sale' | 'credit'>> {
    const { user, known, isWholesale } = await this.recall(store);
    const profile = user?.external_sale_profile;
    const sellsToCompanies = isWholesale || !!store.is_salesforce_flow;

    const mayHaveProfile = !!known || !!store.is_salesforce_flow;
    const readingProfile = user && mayHaveProfile ? this.readSaleProfile(store, user, isWholesale) : null;
    const buysForItself = isWholesale && profile?.is_customer && !answers.customer;
    const ownCompany = buysForItself ? this.readOwnCompany(profile) : null;
    const [found, campaignProducts, newestProfile] = await Promise.all([
      sellsToCompanies ? (answers.customer ?? ownCompany) : null,
      this.readPrices(store, user, answers.address),
      // Only the pages of stores that sell to companies need the profile from the beginning.
      sellsToCompanies ? readingProfile : null,
    ]);

    const terms = termsIn(store, isWholesale, newestProfile, { ...answers, customer: found });
    return { ...terms, toSell: answers.toSell, campaignProducts };
  }

  /** Who buys as far as the phone knows, so that his carts can be asked for beside `read`. */
  async expectedBuyer(store: Market, answers: Answers): Promise<Buyer> {
    const { user, known, isWholesale } = await this.recall(store);
    return buyerOf({ user, profile: known }, { ...noVisit, ...termsIn(store, isWholesale, known, answers) });
  }

  /** What a company may still spend by bank slip; undefined when the server doesn't tell. */
  async readCredit(store: Market, customer: SellerCustomer): Promise<CreditLimit | undefined> {
    const read = this.userService.getUserBalance(store.external_code ?? '', customer.external_id);
    try {
      return await waitedFor(read);
    } catch (reason) {
      logFailure('Credit')(reason);
      if (failureOf(reason).status === 400) {
        const text = 'Serviço temporariamente indisponível, tente novamente em alguns minutos.';
        void this.toast.customToast('errorToast', text);
      }
      return undefined;
    }
  }

  private async recall(store: Market) {
    const [user, stored] = await Promise.all([
      this.userService.getCurrentUser(),
      this.userService.getUserExternalProfileStorage(),
    ]);
    const profile = user?.external_sale_profile;
    // The picker of distribution centres stores where a salesperson sells, which his account may not tell yet.
    const isWholesale = sellsWholesale(store, profile) || sellsWholesale(store, stored);
    return { user, known: stored ?? profile ?? null, isWholesale };
  }

  /** The record of a company that buys for itself. */
  private async readOwnCompany({ customer, document }: ExternalSaleProfile): Promise<SellerCustomer> {
    if (customer && !Array.isArray(customer)) return customer;
    return waitedFor(this.userService.getInfoCustomer(document), longestRead);
  }

  /** Renews the user's sale profile on the phone, and the customers where a salesperson must choose one. */
  private async readSaleProfile(
    store: Market,
    user: User,
    isWholesale: boolean,
  ): Promise<ExternalSaleProfile | null> {
    const readingProfile = this.userService.getExternalProfile(isWholesale ? 0 : 1);
    const readingCustomers = store.is_salesforce_flow ? this.userService.getSellerCustomer() : undefined;
    const [read, customers] = await Promise.all([
      waitedFor(readingProfile, patience).catch(logFailure('Sale profile')),
      readingCustomers && waitedFor(readingCustomers, longestRead).catch(logFailure('Customers')),
    ]);
    const stored = await this.userService.getUserExternalProfileStorage();
    // A salesperson stays one while a server fails: else he would buy for himself.
    const profile = read === undefined ? (stored ?? user.external_sale_profile) : read;
    const kept = await this.userService.keepExternalProfile(profile, customers);
    if (store.is_salesforce_flow && kept?.is_seller && !kept.customer) {
      void this.toast.customToast('errorToast', 'Ops! Não foi possível carregar seus clientes.');
    }
    return kept;
  }

  /** The campaign prices of the two kinds of store that have some. Without them the customer pays ordinary prices. */
  private async readPrices(
    store: Market,
    user: User | null,
    chosenAddress?: Address,
  ): Promise<CampaignProducts | null> {
    if (store.is_wholesale) return this.readPricesAt(this.shoppingPlace(), store.filial_id);
    if (!store.is_external_sale) return null;
    const address = chosenAddress ?? (await this.deliveryAddress(store, user));
    return address && this.readPricesAt(address);
  }

  private async readPricesAt(
    place: Location | null,
    branch?: Market['filial_id'],
  ): Promise<CampaignProducts | null> {
    const read = this.campaignPrices.getCampaignProducts({
      filial_id: branch,
      state: ufOf(place?.state) ?? '',
      city: place?.city ?? place?.name ?? '',
    });
    return (await waitedFor(read, longestRead).catch(logFailure('Campaign prices'))) ?? null;
  }

  /**
   * Where the phone is. While that is unknown, `currentLocation` is a default city: then the place for which the
   * customer shops says more.
   */
  private shoppingPlace(): Location | null {
    const { currentLocation, marketCurrentLocation } = this.currentLocationService;
    const isPhonePlace = !!currentLocation && !currentLocation.code;
    return isPhonePlace ? currentLocation : (marketCurrentLocation ?? currentLocation);
  }

  private async deliveryAddress({ id }: Market, user: User | null): Promise<Address | null> {
    if (!user) return null;
    const read = waitedFor(this.addressService.getCurrentExternalMarketAddressData(id), patience);
    return (await read.catch(logFailure('Delivery address'))) ?? null;
  }
}

/** Who buys and how the store sells to him, for somebody with this profile in the sales system. */
function termsIn(
  store: Market,
  isWholesale: boolean,
  profile: ExternalSaleProfile | null,
  answers: Answers,
): Pick<Visit, 'market' | 'customer' | 'singleSale'> {
  const sellsToCompanies = isWholesale || !!store.is_salesforce_flow;
  const isSeller = !!profile?.is_seller;
  // Who has left the sales force buys for himself, also where he served somebody before.
  const buysForCompany = sellsToCompanies && (isSeller || !!profile?.is_customer);
  const customer = (buysForCompany && answers.customer) || null;
  const singleSale = sellsToCompanies && isSeller && !!answers.singleSale && !customer;
  // A salesperson who has yet to choose a company sees the wholesale store already.
  const isForCompany = !!customer || (isSeller && !singleSale);
  const market = isWholesale && isForCompany ? asWholesale(store, profile) : store;
  return { market, customer, singleSale };
}
