import { Component, input, type OnInit, signal } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { timer } from 'rxjs';
import { LinePictureComponent } from '../../cart/line-picture.component';
import { LoadingAnimationComponent } from '../../checkout/loading-animation.component';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import type { CartPackage } from '../electronics.model';
import { PaymentMethodComponent } from '../payment-method.component';

/** In milliseconds, as long as the bar takes to fill. */
const successShown = 1000;

/** Shows how a package is being paid. Closing it doesn't stop the payment: the package's block tells the outcome. */
@Component({
  selector: 'app-confirm-pay',
  imports: [
    IonSpinner,
    LinePictureComponent,
    LoadingAnimationComponent,
    NumberToBRLPipe,
    PaymentMethodComponent,
    SheetComponent,
  ],
  templateUrl: './confirm-pay.modal.html',
  styleUrls: ['../package.scss', './confirm-pay.modal.scss'],
})
export class ConfirmPayModal implements OnInit {
  readonly package = input.required<CartPackage>();
  /** True once the package is an order. */
  readonly paying = input.required<Promise<boolean>>();

  protected readonly isPlaced = signal(false);

  constructor(private readonly modalController: ModalController) {}

  static async open(modals: ModalController, entry: CartPackage, paying: Promise<boolean>): Promise<void> {
    await openModal(modals, {
      component: ConfirmPayModal,
      componentProps: { package: entry, paying },
      cssClass: 'dover-confirmar-pagamento-modal',
    });
  }

  ngOnInit(): void {
    void this.follow();
  }

  private async follow(): Promise<void> {
    this.isPlaced.set(await this.paying());
    timer(this.isPlaced() ? successShown : 0).subscribe(() => void this.modalController.dismiss());
  }
}
