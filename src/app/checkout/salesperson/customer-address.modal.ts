/*
 * Lists a customer's addresses in a sheet and closes with the one tapped, or swaps the list for a
 * form that adds another. The list, its loading state and its error are read from the
 * `CustomerAddresses` that the opener passes in. The form adds to that same object, so a new
 * address turns up in the list without being handed back, and the form's `saved` event only has to
 * switch the view.
 */
import { Component, input, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { addIcons } from 'ionicons';
import { briefcaseOutline, homeOutline, locationOutline } from 'ionicons/icons';
import { areaLine, streetLine } from '../../location/address-lines';
import type { Address } from '../../location/location.model';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { CustomerAddressFormComponent } from './customer-address-form.component';
import type { CustomerAddresses } from './customer-addresses';

// Ionicons finds an icon by its name at run time: `homeOutline` registered here serves
// 'home-outline'. Each name that `iconOf` returns has to be among these.
addIcons({ briefcaseOutline, homeOutline, locationOutline });

/** The addresses of a salesperson's customer, to pick one or to add one. */
@Component({
  selector: 'app-customer-address-modal',
  imports: [
    ButtonComponent,
    CustomerAddressFormComponent,
    IonIcon,
    IonSpinner,
    LoadFailedComponent,
    SheetComponent,
  ],
  template: `
    @let addresses = customerAddresses();
    <app-sheet [heading]="showsForm() ? 'Cadastro de Endereço' : 'Selecione um Endereço'">
      @if (showsForm()) {
        <app-customer-address-form [addresses]="addresses" (saved)="showsForm.set(false)" />
      } @else {
        <div class="v-stack">
          @for (address of addresses.list(); track address.id) {
            <button type="button" class="v-pick" (click)="selectAddress(address)">
              <span class="v-ic"><ion-icon [name]="iconOf(address)" aria-hidden="true" /></span>
              <span class="v-grow">
                <b>{{ streetLine(address) }}</b> <small>{{ areaLine(address) }}</small>
                <small>{{ address.complement }}</small>
              </span>
            </button>
          }
          @if (addresses.read.isLoading()) {
            <ion-spinner aria-label="Carregando" />
          } @else if (addresses.read.error()) {
            <app-load-failed (retry)="addresses.read.reload()" />
          }
          <vendaro-button action="Adicionar novo endereço" (click)="showsForm.set(true)" />
        </div>
      }
    </app-sheet>
  `,
  styles: `
    .v-pick {
      overflow-wrap: anywhere;
    }
    ion-spinner {
      justify-self: center;
    }
  `,
})
export class CustomerAddressModal {
  /**
   * Filled through `componentProps` in `open`. Its list is drawn apart from the spinner and the
   * error, so known addresses stay tappable during a reload or after a failed one.
   */
  readonly customerAddresses = input.required<CustomerAddresses>();

  /**
   * Decides both heading and content. Saving leads back to the list and picks nothing: the sheet
   * stays open until an address is tapped or it is closed.
   */
  protected readonly showsForm = signal(false);
  /**
   * Held as a field because a template reaches only members of its component.
   */
  protected readonly streetLine = streetLine;
  protected readonly areaLine = areaLine;

  constructor(private readonly modalController: ModalController) {}

  /**
   * Resolves to the address given to `dismiss`, or to undefined when the sheet is closed without a
   * choice.
   */
  static open(modals: ModalController, customerAddresses: CustomerAddresses): Promise<Address | undefined> {
    return openModal(modals, {
      component: CustomerAddressModal,
      componentProps: { customerAddresses },
      cssClass: 'salesforce-cities-address-modal',
    });
  }

  /**
   * Compares the exact text: 'Casa', which the form suggests, gets the house, while 'casa' falls
   * through to the pin.
   */
  protected iconOf({ nickname }: Address): string {
    if (nickname === 'Casa') return 'home-outline';
    return nickname === 'Trabalho' ? 'briefcase-outline' : 'location-outline';
  }

  protected async selectAddress(address: Address): Promise<void> {
    await this.modalController.dismiss(address);
  }
}
