import { booleanAttribute, Component, input, output } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '../core/modal-controller';
import { addIcons } from 'ionicons';
import { chevronBackOutline } from 'ionicons/icons';
import { CartWidgetComponent } from '../../cart/cart-widget.component';
import { settings } from '../../../settings/settings';
import { StatusBarService } from '../../device/status-bar.service';
import { MapLocationSelectComponent } from '../../location/map-location-select.component';
import { openModal } from '../core/open-modal';

addIcons({ chevronBackOutline });

/**
 * The bar at the top of a page, white or (`band`) in the theme's colour. What a page puts inside the element
 * stands under the bar: a search field, the steps of a checkout.
 */
@Component({
  selector: 'vendaro-header',
  imports: [
    CartWidgetComponent,
    IonBackButton,
    IonButtons,
    IonHeader,
    IonTitle,
    IonToolbar,
    MapLocationSelectComponent,
  ],
  templateUrl: './header.component.html',
  styleUrl: './header.component.scss',
  // The page's title would show as a tooltip.
  host: { '[attr.title]': 'null' },
})
export class HeaderComponent {
  readonly title = input('');
  readonly backButton = input(false, { transform: booleanAttribute });
  /** Where "back" leads when the customer came here directly. */
  readonly HRef = input<string>();
  readonly absoluteBackButton = input(false, { transform: booleanAttribute });
  readonly logoBorcelo = input(false, { transform: booleanAttribute });
  readonly cart = input(false, { transform: booleanAttribute });
  readonly clearCart = input(false, { transform: booleanAttribute });
  /** The line that says for which place the customer shops. It brings its own way back. */
  readonly location = input(false, { transform: booleanAttribute });
  readonly colorStatus = input(false, { transform: booleanAttribute });
  readonly newUser = input<unknown>();
  readonly band = input(false, { transform: booleanAttribute });

  readonly clickClearCartEvent = output();
  readonly closeModalNewUserEvent = output<unknown>();

  constructor(
    private readonly statusBar: StatusBarService,
    private readonly modalController: ModalController,
  ) {}

  /** Runs beside the navigation, which the back button does itself. */
  protected changerStatusBar(): void {
    this.statusBar.setBackground(this.colorStatus() ? '#ffffff' : settings.color);
    if (this.newUser()) this.closeModalNewUserEvent.emit(this.newUser());
  }

  protected async emitClearCartEvent(): Promise<void> {
    const { CleanCartModal } = await import('../../cart/clean-cart/clean-cart.modal');
    const answer = await openModal<{ clear?: boolean }>(this.modalController, {
      component: CleanCartModal,
      cssClass: ['v-sheet', 'modal-clear-cart'],
    });
    if (answer?.clear) this.clickClearCartEvent.emit();
  }
}
