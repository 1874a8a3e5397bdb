import { Injectable, signal } from '@angular/core';
import { filter } from 'rxjs';
import type { ExternalSaleProfile, PartnerProgrammeSwitch, User } from '../../account/user.model';
import { UserService } from '../../account/user.service';
import { logFailure } from '../../shell/core/log-failure';
import { sameValues } from '../../shell/core/same-values';

/** Whom the home tab greets. Before the first page is made, the start has recalled him: so it shows all in one go. */
@Injectable({ providedIn: 'root' })
export class HomeCustomerService {
  private readonly known = signal<User | null | undefined>(undefined);
  /** Null for a visitor; missing until the phone's store has answered. */
  readonly user = this.known.asReadonly();
  private readonly profile = signal<ExternalSaleProfile | null>(null);
  readonly externalProfile = this.profile.asReadonly();
  private readonly programme = signal<PartnerProgrammeSwitch | null>(null);
  readonly partnerProgramme = this.programme.asReadonly();

  constructor(private readonly userService: UserService) {
    // Whoever has just signed in sees nothing that is meant for visitors.
    userService.userSubject
      .pipe(filter(({ id }) => id !== this.user()?.id))
      .subscribe(() => this.known.set(undefined));
  }

  /**
   * Reads from the phone who is signed in. The salesperson's and the partner's entries show at once as they were last
   * time: coming later, they push the page down.
   */
  async recall(): Promise<User | null> {
    const user = await this.userService.getCurrentUser();
    if (user?.id !== this.user()?.id) {
      const [profile, programme] = await Promise.all([
        this.userService.getUserExternalProfileStorage(),
        this.userService.getStorageSocinda(),
      ]);
      this.profile.set(profile);
      this.programme.set(programme);
    }
    if (!sameValues(user, this.user())) this.known.set(user);
    return user;
  }

  /** Asks the servers for what decides about the salesperson's and the partner's entries. */
  readEntries(): void {
    this.userService
      .getSocinda()
      .then((programme) => this.programme.set(programme))
      .catch(logFailure('Partner programme'));
    this.readSaleProfile().catch(logFailure('Sale profile'));
  }

  private async readSaleProfile(): Promise<void> {
    // Who was a salesperson when the app was used last may be none any more.
    if (!this.user()?.external_sale_profile && !this.profile()) return;
    const profile = await this.userService.getExternalProfile(0).catch((reason: unknown) => {
      // On a first visit only his own record tells that he sells: he keeps his way to the customers.
      this.profile.update((known) => known ?? this.user()?.external_sale_profile ?? null);
      throw reason;
    });
    this.profile.set(profile);
    const customers = profile ? await this.userService.getSellerCustomer() : undefined;
    await this.userService.keepExternalProfile(profile, customers);
  }
}
