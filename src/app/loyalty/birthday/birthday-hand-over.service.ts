import { Injectable, signal } from '@angular/core';

interface BirthdayHandOver {
  backgroudBirthday?: string;
}

/** Hands on to the birthday page what the home tab's card knows. The page reads the customer's lists itself. */
@Injectable({ providedIn: 'root' })
export class BirthdayHandOverService {
  private readonly handed = signal<BirthdayHandOver>({});
  readonly known = this.handed.asReadonly();

  handOver(known: BirthdayHandOver): void {
    this.handed.set(known);
  }
}
