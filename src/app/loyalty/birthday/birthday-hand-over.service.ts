import { Injectable } from '@angular/core';
import { PersonalDataService } from '../../shell/core/personal-data.service';
import type { LuckyNumberPage, VoucherPage } from '../draw.model';

/** The two lists are first pages. One that the card couldn't read is missing. */
interface BirthdayHandOver {
  backgroudBirthday?: string;
  numberLook?: LuckyNumberPage;
  voucher?: VoucherPage;
}

/** Hands what the home tab's card has read to the birthday page. The browser's history would keep voucher codes. */
@Injectable({ providedIn: 'root' })
export class BirthdayHandOverService {
  private readonly handed = this.personalData.keptSignal<BirthdayHandOver>({});
  readonly known = this.handed.asReadonly();

  constructor(private readonly personalData: PersonalDataService) {}

  handOver(known: BirthdayHandOver): void {
    this.handed.set(known);
  }
}
