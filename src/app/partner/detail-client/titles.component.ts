/*
 * Narrows a customer's titles to one tab and one status and totals what is left. The tab and the
 * status are signals; the shown list is computed from both and from the input, and the two totals
 * are computed from that list. So a change to any of the three reaches the totals by itself, with
 * nothing to refresh by hand.
 */
import { Component, computed, input, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDownOutline } from 'ionicons/icons';
import type { FinancialTitle } from '../partner.model';
import { ReaisPipe } from '../reais.pipe';
import { anyStatus, calcTotal, calcTotalTitle, shownTitles, type TitleTab } from './shown-titles';
import { TitleEntryComponent } from './title-entry.component';

addIcons({ chevronDownOutline });

/** What a customer still has to pay, by kind of charge and by status, with the totals of what is shown. */
@Component({
  selector: 'app-titles',
  imports: [IonIcon, ReaisPipe, TitleEntryComponent],
  templateUrl: './titles.component.html',
  styleUrl: './titles.component.scss',
})
export class TitlesComponent {
  readonly allListExtracts = input.required<FinancialTitle[]>();

  protected readonly tabs: { value: TitleTab; name: string }[] = [
    { value: 'BOLETO', name: 'Boletos' },
    { value: '', name: 'Demais cobranças' },
  ];
  protected readonly statuses = [
    { value: 'Á vencer', name: 'Á vencer' },
    { value: 'Vencido', name: 'Vencido' },
    { value: 'No Prazo', name: 'No prazo' },
    { value: anyStatus, name: anyStatus },
  ];
  protected readonly selectedTab = signal<TitleTab>('BOLETO');
  protected readonly selectedFilter = signal(anyStatus);
  protected readonly isFilterDropdownOpen = signal(false);
  protected readonly listExtracts = computed(() =>
    shownTitles(this.allListExtracts(), this.selectedTab(), this.selectedFilter()),
  );
  protected readonly issued = computed(() => calcTotalTitle(this.listExtracts()));
  protected readonly owed = computed(() => calcTotal(this.listExtracts()));
  /** Which entries are unfolded. Kept here, so that they still are after a look at the other tab. */
  protected readonly expanded = new Map<FinancialTitle, boolean>();

  protected tabFilter(tab: TitleTab): void {
    this.selectedTab.set(tab);
    // Without this, a status picked on one tab, such as "Vencido", would go on narrowing the
    // other. It also closes the dropdown, as `selectFilter` does both.
    this.selectFilter(anyStatus);
  }

  protected selectFilter(status: string): void {
    this.selectedFilter.set(status);
    // Set to false rather than toggled: `tabFilter` comes through here too, when the dropdown may
    // already be closed.
    this.isFilterDropdownOpen.set(false);
  }

  protected toggleFilterDropdown(): void {
    this.isFilterDropdownOpen.update((open) => !open);
  }
}
