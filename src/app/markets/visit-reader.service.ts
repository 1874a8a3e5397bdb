import { Injectable } from '@angular/core';
import type { CreditLimit, ExternalSaleProfile, SellerCustomer, User } from '../account/user.model';
import { UserService } from '../account/user.service';
import { AddressService } from '../location/address.service';
import { CurrentLocationService } from '../location/current-location.service';
import type { Address, Location } from '../location/location.model';
import { ufOf } from '../location/uf-of';
import { failureOf } from '../shell/core/http-failure';
import { logFailure } from '../shell/core/log-failure';
import { dropped, signOuts } from '../shell/core/personal-data.service';
import { ToastService } from '../shell/core/toast.service';
import { waitedFor } from '../shell/core/waited-for';
import { CampaignPricesService, type CampaignProducts } from './campaign-prices.service';
import type { Market } from './market.model';
import type { Answers, Visit } from './visit.model';
import { asWholesale, sellsWholesale } from './wholesale';

/** In milliseconds: no store waits longer for what it can open without. */
const patience = 10_000;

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

  /** Never fails: what can't be read is left out. */
  async read(store: Market, answers: Answers): Promise<Omit<Visit, 'sale'>> {
    const before = signOuts();
    const [user, stored] = await Promise.all([
      this.userService.getCurrentUser(),
      this.userService.getUserExternalProfileStorage(),
    ]);
    const profile = user?.external_sale_profile;
    // The picker of a centre has just read where he sells, which his account may not tell yet.
    const isWholesale = sellsWholesale(store, profile) || sellsWholesale(store, stored);
    const sellsToCompanies = isWholesale || !!store.is_salesforce_flow;
    const readsProfile = user && (profile ?? store.is_salesforce_flow);
    const readingProfile = readsProfile && this.readSaleProfile(store, user, isWholesale);
    const company = isWholesale && profile?.is_customer ? this.companyOf(profile) : null;
    const choosing = Promise.resolve(sellsToCompanies ? (answers.customer ?? company) : null);
    const [customer, credit, campaignProducts] = await Promise.all([
      choosing,
      choosing.then((customer) => this.readCredit(store, customer)),
      this.readPrices(store, user, answers.address),
      // Elsewhere the profile changes nothing.
      sellsToCompanies && readingProfile,
    ]);
    if (signOuts() !== before) return dropped();
    const singleSale = sellsToCompanies && !!answers.singleSale && !!profile?.is_seller && !customer;
    // Who sells there sells to companies, also before he has chosen one.
    const forCompany = !!customer || (!!profile?.is_seller && !singleSale);
    const market = isWholesale && forCompany ? asWholesale(store, profile) : store;
    return { market, toSell: answers.toSell, customer, singleSale, credit: credit ?? null, campaignProducts };
  }

  /** Null in a store that sells to nobody's customers; undefined where it can't be read. */
  async readCredit(store: Market, customer: SellerCustomer | null): Promise<CreditLimit | null | undefined> {
    if (!customer) return null;
    const read = this.userService.getUserBalance(store.external_code ?? '', customer.external_id);
    return waitedFor(read, patience).catch((reason: unknown) => {
      logFailure('Credit')(reason);
      if (failureOf(reason).status !== 400) return undefined;
      const text = 'Serviço temporariamente indisponível, tente novamente em alguns minutos.';
      void this.toast.customToast('errorToast', text);
      return undefined;
    });
  }

  /** A company that buys for itself. */
  private async companyOf({ customer, document }: ExternalSaleProfile): Promise<SellerCustomer | null> {
    if (customer && !Array.isArray(customer)) return customer;
    const read = waitedFor(this.userService.getInfoCustomer(document), patience);
    return (await read.catch(logFailure('Company'))) ?? null;
  }

  /** For the screens of the store, with the customers to choose from where a salesperson must name one. */
  private async readSaleProfile(store: Market, user: User, isWholesale: boolean): Promise<void> {
    const before = signOuts();
    const [read, customers] = await Promise.all([
      waitedFor(this.userService.getExternalProfile(isWholesale ? 0 : 1), patience).catch(
        logFailure('Sale profile'),
      ),
      store.is_salesforce_flow
        ? waitedFor(this.userService.getSellerCustomer(), patience).catch(logFailure('Customers'))
        : undefined,
    ]);
    if (signOuts() !== before) return dropped();
    const stored = await this.userService.getUserExternalProfileStorage();
    // A salesperson stays one while a server fails: else he would buy for himself.
    const profile = read ?? stored ?? user.external_sale_profile;
    if (!profile) return;
    const { customer } = await this.userService.keepExternalProfile(profile, customers ?? undefined);
    if (store.is_salesforce_flow && profile.is_seller && !customer) {
      void this.toast.customToast('errorToast', 'Ops! Não foi possível carregar seus clientes.');
    }
  }

  /** Without them the store shows its ordinary prices. */
  private async readPrices(
    store: Market,
    user: User | null,
    given?: Address,
  ): Promise<CampaignProducts | null> {
    if (!store.is_wholesale && !store.is_external_sale) return null;
    const place = store.is_wholesale
      ? this.shoppingPlace()
      : (given ?? (await this.deliveryAddress(store, user)));
    if (!store.is_wholesale && !place) return null;
    const read = this.campaignPrices.getCampaignProducts({
      filial_id: store.is_wholesale ? store.filial_id : null,
      state: ufOf(place?.state) ?? '',
      city: place?.city ?? place?.name ?? '',
    });
    return (await waitedFor(read, patience).catch(logFailure('Campaign prices'))) ?? null;
  }

  /** The default city stands in for a phone that doesn't tell its place: the one he shops for is nearer the truth. */
  private shoppingPlace(): Location | null {
    const { currentLocation, marketCurrentLocation } = this.currentLocationService;
    return (currentLocation?.code ? null : currentLocation) ?? marketCurrentLocation ?? currentLocation;
  }

  private async deliveryAddress({ id }: Market, user: User | null): Promise<Address | null> {
    if (!user) return null;
    const read = waitedFor(this.addressService.getCurrentExternalMarketAddressData(id), patience);
    return (await read.catch(logFailure('Delivery address'))) ?? null;
  }
}
