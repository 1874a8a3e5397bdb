import { booleanAttribute, Component, input, output } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { chevronBackOutline } from 'ionicons/icons';
import { ModalController } from '../core/modal-controller';

addIcons({ chevronBackOutline });

/**
 * The bar at the top of a page, white or (`band`) in the theme's colour. What a page puts inside the element
 * stands under the bar: a search field, the steps of a checkout. What it marks `slot="end"`, such as the cart
 * button, stands at the bar's end, and `slot="start"` is for a way back of its own.
 */
@Component({
  selector: 'vendaro-header',
  imports: [IonBackButton, IonButtons, IonHeader, IonTitle, IonToolbar],
  templateUrl: './header.component.html',
  styleUrl: './header.component.scss',
  // The page's title would show as a tooltip.
  host: { '[attr.title]': 'null' },
})
export class HeaderComponent {
  readonly title = input('');
  /** What screen readers say on the way into a page without a title. */
  readonly label = input<string>();
  readonly backButton = input(false, { transform: booleanAttribute });
  /** Where "back" leads when the customer came here directly. */
  readonly HRef = input<string>();
  /** No screen sets it yet: the way back takes no room beside the title. */
  readonly absoluteBackButton = input(false, { transform: booleanAttribute });
  readonly logoBorcelo = input(false, { transform: booleanAttribute });
  readonly clearCart = input(false, { transform: booleanAttribute });
  /** The bar shows the page's `orvo-map-location-select`, which has a way back of its own. */
  readonly location = input(false, { transform: booleanAttribute });
  readonly newUser = input<unknown>();
  readonly band = input(false, { transform: booleanAttribute });

  readonly clickClearCartEvent = output();
  readonly closeModalNewUserEvent = output<unknown>();

  constructor(private readonly modalController: ModalController) {}

  /** Runs beside the navigation, which the back button does itself. */
  protected tellLeaving(): void {
    if (this.newUser()) this.closeModalNewUserEvent.emit(this.newUser());
  }

  protected async emitClearCartEvent(): Promise<void> {
    const { ConfirmModal } = await import('../widgets/confirm.modal');
    const clear = await ConfirmModal.open(this.modalController, {
      name: 'app-clean-cart-modal modal-clear-cart',
      image: 'assets/imgs/attention.svg',
      heading: 'Ops... Atencão!',
      text: 'Tem certeza que deseja excluir todos os itens do carrinho?',
      yes: 'Confimar Exclusão',
      no: 'Cancelar',
      danger: true,
    });
    if (clear) this.clickClearCartEvent.emit();
  }
}
