import { Injectable } from '@angular/core';
import type { ExternalSaleProfile, PartnerProgrammeSwitch, User } from '../../account/user.model';
import { UserService } from '../../account/user.service';
import { PersonalDataService } from '../../shell/core/personal-data.service';
import { sameValues } from '../../shell/core/same-values';

/** Whom the home tab greets. The start fills this in before the page is made, which so shows all in one go. */
@Injectable({ providedIn: 'root' })
export class HomeCustomerService {
  /** Null for a visitor; missing until the phone's store has answered. */
  readonly user = this.personalData.keptSignal<User | null | undefined>(undefined);
  readonly externalProfile = this.personalData.keptSignal<ExternalSaleProfile | null>(null);
  readonly partnerProgramme = this.personalData.keptSignal<PartnerProgrammeSwitch | null>(null);

  constructor(
    private readonly userService: UserService,
    private readonly personalData: PersonalDataService,
  ) {}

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
      this.externalProfile.set(profile);
      this.partnerProgramme.set(programme);
    }
    if (!sameValues(user, this.user())) this.user.set(user);
    return user;
  }
}
