import { Component, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { heart } from 'ionicons/icons';
import { HeaderComponent } from '../../shell/header/header.component';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';

addIcons({ heart });

/** A sample of how favourite products and stores would be listed: it reads and sends nothing. No screen leads here. */
@Component({
  selector: 'vendaro-my-favorites',
  imports: [HeaderComponent, IonContent, IonIcon, SearchBarComponent],
  template: `
    <vendaro-header title="Meus favoritos" backButton HRef="/tabs/profile" />
    <ion-content>
      <div class="v-tabs" role="tablist">
        @for (tab of tabs; track tab.id) {
          <button
            type="button"
            role="tab"
            [class.is-on]="tab.id === selectedTab()"
            [attr.aria-selected]="tab.id === selectedTab()"
            (click)="selectedTab.set(tab.id)"
          >
            {{ tab.title }}
          </button>
        }
      </div>
      <vendaro-search-bar cancellable placeholder="Psiu! Procure por aqui" />
      <div class="v-line">
        @if (selectedTab() === 'product') {
          <img src="assets/imgs/icons/notImage.png" alt="" />
          <div class="v-grow">
            <p class="v-small v-muted">Borcelo</p>
            <p>Arroz branco 1 kg</p>
            <span class="v-badge">Borcelo Centro</span>
          </div>
        } @else {
          <img class="round" src="assets/imgs/market.svg" alt="" />
          <p class="v-grow">Borcelo Centro</p>
        }
        <ion-icon name="heart" aria-hidden="true" />
      </div>
    </ion-content>
  `,
  styles: `
    vendaro-search-bar {
      margin-block: var(--v-3);
    }
    img {
      width: 64px;
      height: 64px;
      border-radius: var(--v-r-control);
      background: var(--v-ground);
      object-fit: contain;
    }
    .round {
      border-radius: 50%;
    }
  `,
})
export class MyFavoritesPage {
  protected readonly tabs = [
    { id: 'product', title: 'Produtos' },
    { id: 'market', title: 'Mercados' },
  ];
  protected readonly selectedTab = signal('product');
}
