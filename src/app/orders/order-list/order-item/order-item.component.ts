import { Component, computed, input } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { ClipboardService } from '../../../device/clipboard.service';
import { type ToastStyle, ToastService } from '../../../shell/core/toast.service';
import { NumberToBRLPipe } from '../../../shell/widgets/number-to-brl.pipe';
import { OrderDatePipe } from '../../order-date.pipe';
import { OrderPictureComponent } from '../../order-picture.component';
import { isFinished } from '../../order-rules';
import type { OrderRow } from '../../order.model';
import { customerTexts } from './customer-texts';

/** An order in a list. */
@Component({
  selector: 'app-order-item',
  imports: [NumberToBRLPipe, OrderDatePipe, OrderPictureComponent],
  templateUrl: './order-item.component.html',
  styleUrl: './order-item.component.scss',
  host: {
    role: 'group',
    '[attr.aria-label]': "'Pedido ' + (order().order_number || '')",
    '(click)': 'openFromAnywhere($event)',
  },
})
export class OrderItemComponent {
  readonly order = input.required<OrderRow>();
  /** All of the card leads to the detail, not only its buttons. */
  readonly wholeCard = input(false);

  protected readonly status = computed(() => {
    const { status } = this.order();
    const name = status && typeof status === 'object' ? status.name : '';
    if (name === 'Entregue') return { name, look: 'inDelivered' };
    return { name, look: isFinished(this.order()) ? 'inCanceled' : 'inProgress' };
  });
  protected readonly customer = computed(() => customerTexts(this.order().c2c_customer));
  protected readonly codes = computed(() => [
    { label: 'Número do pedido', value: this.order().order_number },
    { label: 'Código externo', value: this.order().external_code },
  ]);
  protected readonly pictures = computed(() => this.order().product_images?.slice(-3).reverse() ?? []);

  constructor(
    private readonly navController: NavController,
    private readonly clipboard: ClipboardService,
    private readonly toast: ToastService,
  ) {}

  protected async goToOrderDetail(): Promise<void> {
    await this.navController.navigateForward(['/tabs/orders', this.order().id]);
  }

  protected async openFromAnywhere({ target }: Event): Promise<void> {
    if (this.wholeCard() && !(target as Element).closest('button')) await this.goToOrderDetail();
  }

  protected async copy(label: string, value?: string | null): Promise<void> {
    if (!value) return this.tell('errorToast', `Não foi possível copiar o ${label}`);
    await this.clipboard.copy(`${label}: ${value}`).then(
      () => this.tell('successToast', `${label} copiado com sucesso!`),
      () => this.tell('errorToast', 'Erro ao copiar!'),
    );
  }

  private tell(style: ToastStyle, text: string): Promise<void> {
    return this.toast.customToast(style, text, 'top', 3000);
  }
}
