import { TitleCasePipe } from '@angular/common';
import { Component, computed, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { alertCircle } from 'ionicons/icons';
import type { ListedMarket } from '../market.model';
import { marketBadges } from './market-badges';

addIcons({ alertCircle });

@Component({
  selector: 'vendaro-market-card',
  imports: [IonIcon, TitleCasePipe],
  templateUrl: './market-card.component.html',
  styleUrl: './market-card.component.scss',
})
export class MarketCardComponent {
  readonly market = input.required<ListedMarket>();
  /** Just the name and the picture, without distance and offers. */
  readonly plain = input(false);
  readonly isPartner = input(false);
  readonly choose = output();
  readonly showInfo = output();

  protected readonly badges = computed(() => marketBadges(this.market(), this.isPartner()));
}
