import { Component, computed, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import {
  briefcaseOutline,
  ellipsisVertical,
  homeOutline,
  informationCircleOutline,
  locateOutline,
} from 'ionicons/icons';
import { areaLine } from '../../location/address-lines';
import { AddressTextComponent } from '../../location/address-text.component';
import type { Address } from '../../location/location.model';
import { nicknameIcon } from '../../location/nickname-icon';

addIcons({ briefcaseOutline, ellipsisVertical, homeOutline, informationCircleOutline, locateOutline });

/** One delivery address with the way to its menu. */
@Component({
  selector: 'app-address-card',
  imports: [AddressTextComponent, IonIcon],
  templateUrl: './address-card.component.html',
  styleUrl: './address-card.component.scss',
})
export class AddressCardComponent {
  readonly address = input.required<Address>();
  readonly principal = input(false);
  readonly selected = input(false);
  /** Says below the address whether the store delivers there. */
  readonly showRange = input(false);
  readonly choose = output();
  readonly menu = output();

  protected readonly name = computed(() => {
    const { street, nickname } = this.address();
    return street || nickname || areaLine(this.address());
  });
  protected readonly icon = computed(() => nicknameIcon(this.address().nickname, 'locate-outline'));
  /** What stands for a missing number. The principal address shows it only when it has a nickname. */
  protected readonly withoutNumber = computed(() =>
    this.principal() && !this.address().nickname ? '' : 'S/N',
  );
}
