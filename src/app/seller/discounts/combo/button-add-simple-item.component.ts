import { Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { addOutline, removeOutline, trashOutline } from 'ionicons/icons';
import { QuantityPromptService } from '../../../products/quantity-prompt.service';
import { capQuantity, capTexts } from '../../../products/quantity-rules';
import { ModalController } from '../../../shell/core/modal-controller';
import { ToastService } from '../../../shell/core/toast.service';
import type { ComboProduct } from '../../discount.model';
import { confirmRemoval } from '../confirm-removal';
import { type ComboStep, verifyComboWillBeIncomplete } from './combo-rules';
import { ProgressiveDiscountService } from './progressive-discount.service';

addIcons({ addOutline, removeOutline, trashOutline });

/** The warning before a removal names this number, whatever the combo really asks for. */
const namedMinimum = 10;

/** The quantity of one product in a step of a combo. */
@Component({
  selector: 'app-button-add-simple-item',
  imports: [IonButton, IonIcon],
  template: `
    @if (quantity(); as quantity) {
      <div class="v-step">
        <button
          type="button"
          [attr.aria-label]="quantity > 1 ? 'Diminuir' : 'Remover'"
          (click)="quantity > 1 ? changeItemQuantity(quantity - 1) : deleteItem()"
        >
          <ion-icon [name]="quantity > 1 ? 'remove-outline' : 'trash-outline'" aria-hidden="true" />
        </button>
        <button
          type="button"
          class="qty"
          [attr.aria-label]="'Quantidade: ' + quantity + '. Alterar'"
          (click)="changeQuantity()"
        >
          {{ quantity }}
        </button>
        <button type="button" aria-label="Aumentar" (click)="changeItemQuantity(quantity + 1)">
          <ion-icon name="add-outline" aria-hidden="true" />
        </button>
      </div>
    } @else {
      <ion-button size="small" fill="outline" (click)="changeItemQuantity(1)">Adicionar</ion-button>
    }
  `,
  styles: ':host { display: flex } :host .v-step { margin: 0 }',
})
export class ButtonAddSimpleItemComponent {
  readonly item = input.required<ComboProduct>();
  /** The step to which the product belongs. */
  readonly combo = input.required<ComboStep>();

  protected readonly quantity = computed(() => this.progressiveDiscountService.getItemQuantity(this.item()));

  constructor(
    private readonly progressiveDiscountService: ProgressiveDiscountService,
    private readonly quantityPrompt: QuantityPromptService,
    private readonly modalController: ModalController,
    private readonly toast: ToastService,
  ) {}

  protected changeItemQuantity(wanted: number): void {
    const { quantity, by } = capQuantity(this.item(), wanted);
    if (by) void this.toast.customToast('primaryToast', capTexts[by]);
    this.progressiveDiscountService.changeItemQuantity(this.item(), quantity);
  }

  protected async deleteItem(): Promise<void> {
    const selection = this.progressiveDiscountService.productsInCart();
    const breaksStep = verifyComboWillBeIncomplete(this.combo(), selection);
    if (breaksStep && !(await confirmRemoval(this.modalController, namedMinimum))) return;
    this.changeItemQuantity(0);
  }

  protected async changeQuantity(): Promise<void> {
    const typed = await this.quantityPrompt.presentQuantityPrompt({
      quantity: this.quantity(),
      place: 'card',
    });
    if (typed) this.changeItemQuantity(typed);
  }
}
