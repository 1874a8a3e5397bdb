import { Component, resource } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import {
  cartOutline,
  homeOutline,
  phonePortraitOutline,
  pricetagOutline,
  timeOutline,
  walletOutline,
} from 'ionicons/icons';
import { AppStoreService } from '../../device/app-store.service';
import { HeaderComponent } from '../../shell/header/header.component';

addIcons({ cartOutline, homeOutline, phonePortraitOutline, pricetagOutline, timeOutline, walletOutline });

/** Who makes the app, what it offers and which version is installed. */
@Component({
  selector: 'app-about',
  imports: [HeaderComponent, IonContent, IonIcon],
  templateUrl: './about.page.html',
  styleUrl: './about.page.scss',
})
export class AboutPage {
  protected readonly optionsMarket = [
    { title: 'Compre online e receba no conforto da sua casa', icon: 'home-outline' },
    { title: 'Faça seu pedido e passe na loja para retirar rapidinho', icon: 'cart-outline' },
    { title: 'Acompanhe todas as promoções da loja física', icon: 'pricetag-outline' },
    { title: 'Ofertas exclusivas para economizar pelo app ou site', icon: 'phone-portrait-outline' },
    { title: 'Receba dinheiro de volta na compra de produtos promocionais', icon: 'wallet-outline' },
    { title: 'Economize tempo e evite filas', icon: 'time-outline' },
  ];
  protected readonly version = resource({ loader: () => this.appStore.installedVersion() });

  constructor(private readonly appStore: AppStoreService) {}
}
