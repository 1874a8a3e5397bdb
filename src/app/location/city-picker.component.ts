import { Component, computed, input, linkedSignal, output, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { chevronForwardOutline } from 'ionicons/icons';
import { LoadFailedComponent } from '../shell/widgets/load-failed.component';
import { NoHitsComponent } from '../shell/widgets/no-hits.component';
import { SearchBarComponent } from '../shell/widgets/search-bar.component';
import { SheetComponent } from '../shell/widgets/sheet.component';
import { searchFor } from '../shell/widgets/without-accents';
import { type CityTab, stateMap } from './city-tabs';

addIcons({ chevronForwardOutline });

/** The sheet in which one city is chosen, by its state or by its name. */
@Component({
  selector: 'app-city-picker',
  imports: [
    IonIcon,
    IonSkeletonText,
    LoadFailedComponent,
    NoHitsComponent,
    SearchBarComponent,
    SheetComponent,
  ],
  templateUrl: './city-picker.component.html',
  styleUrl: './city-picker.component.scss',
})
export class CityPickerComponent<Place extends { name: string }> {
  readonly heading = input.required<string>();
  /** Missing while they are read. */
  readonly tabs = input.required<CityTab<Place>[] | undefined>();
  readonly failed = input(false);
  readonly retry = output();
  readonly chosen = output<Place>();

  protected readonly selectedTab = linkedSignal(() => this.tabs()?.at(0));
  /** What the tab's cities are searched for. A newly tapped tab shows all of its own. */
  protected readonly filterTerm = signal('');
  protected readonly picture = computed(() => stateMap(this.selectedTab()?.state));
  protected readonly cities = computed(() => {
    const isMeant = searchFor(this.filterTerm());
    return this.selectedTab()?.cities.filter(({ name }) => isMeant(name)) ?? [];
  });

  protected selectTab(tab: CityTab<Place>): void {
    this.filterTerm.set('');
    this.selectedTab.set(tab);
  }
}
