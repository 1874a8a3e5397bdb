import { Component, computed, input, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { checkmarkOutline, chevronDownOutline, chevronUpOutline } from 'ionicons/icons';
import type { PartnerStatementEntry } from '../partner.model';
import { ReaisPipe } from '../reais.pipe';

addIcons({ checkmarkOutline, chevronDownOutline, chevronUpOutline });

/** A statement of up to so many entries is never cut short. */
const fewEntries = 3;

/** The commissions that a partner has earned, each with the orders behind it. */
@Component({
  selector: 'app-partner-statement',
  imports: [IonIcon, ReaisPipe],
  templateUrl: './statement.component.html',
  styleUrl: './statement.component.scss',
})
export class StatementComponent {
  readonly entries = input.required<PartnerStatementEntry[]>();

  protected readonly showExtract = signal(false);
  protected readonly isLong = computed(() => this.entries().length > fewEntries);
  protected readonly unfolded = signal<PartnerStatementEntry[]>([]);

  protected verExtrato(): void {
    this.showExtract.update((whole) => !whole);
  }

  protected toggle(entry: PartnerStatementEntry): void {
    this.unfolded.update((open) =>
      open.includes(entry) ? open.filter((other) => other !== entry) : [...open, entry],
    );
  }
}
