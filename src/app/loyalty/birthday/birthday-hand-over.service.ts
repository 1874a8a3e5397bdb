import { Injectable } from '@angular/core';
import { PersonalDataService } from '../../shell/core/personal-data.service';

interface BirthdayHandOver {
  backgroudBirthday?: string;
}

/** Hands on to the birthday page what the home tab's card knows. The page reads the customer's lists itself. */
@Injectable({ providedIn: 'root' })
export class BirthdayHandOverService {
  private readonly handed = this.personalData.keptSignal<BirthdayHandOver>({});
  readonly known = this.handed.asReadonly();

  constructor(private readonly personalData: PersonalDataService) {}

  handOver(known: BirthdayHandOver): void {
    this.handed.set(known);
  }
}
