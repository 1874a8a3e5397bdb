import { Injectable } from '@angular/core';
import { PersonalDataService } from '../../shell/core/personal-data.service';
import type { LuckyNumberPage, VoucherPage } from '../draw.model';

/** `numberLook` and `voucher` are first pages. Those that the card couldn't read are missing. */
interface BirthdayHandOver {
  backgroudBirthday?: string;
  numberLook?: LuckyNumberPage;
  voucher?: VoucherPage;
}

/**
 * Hands what the home tab's card has read to the birthday page. It doesn't go with the navigation, since the
 * browser's history would keep the voucher codes.
 */
@Injectable({ providedIn: 'root' })
export class BirthdayHandOverService {
  private readonly handed = this.personalData.keptSignal<BirthdayHandOver>({});
  readonly known = this.handed.asReadonly();

  constructor(private readonly personalData: PersonalDataService) {}

  handOver(known: BirthdayHandOver): void {
    this.handed.set(known);
  }
}
