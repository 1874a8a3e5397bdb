import { Injectable } from '@angular/core';
import { PersonalDataService } from '../../shell/core/personal-data.service';
import type { LuckyNumberPage, VoucherPage } from '../draw.model';

/** The lists are first pages, and missing where the card has not read them. */
interface BirthdayHandOver {
  backgroudBirthday?: string;
  numberLook?: LuckyNumberPage;
  voucher?: VoucherPage;
}

/** From the home tab's card to the birthday page. Not by the browser's history, which would keep the codes. */
@Injectable({ providedIn: 'root' })
export class BirthdayHandOverService {
  private readonly handed = this.personalData.keptSignal<BirthdayHandOver>({});
  readonly known = this.handed.asReadonly();

  constructor(private readonly personalData: PersonalDataService) {}

  handOver(known: BirthdayHandOver): void {
    this.handed.set(known);
  }
}
