import type { NavController } from '@ionic/angular/nav-controller';
import type { PixOrder } from '../../orders/order-pix-payment/order-pix-payment.modal';
import type { ModalController } from '../../shell/core/modal-controller';

export async function showPixCode(modals: ModalController, order: PixOrder): Promise<void> {
  const { OrderPixPaymentModal } = await import('../../orders/order-pix-payment/order-pix-payment.modal');
  await OrderPixPaymentModal.open(modals, order);
}

/** The stores' tab starts afresh first, so that it doesn't come back to a purchase that is over. */
export async function leaveForOrders(navController: NavController, ...orderId: [string] | []): Promise<void> {
  await navController.navigateRoot('/tabs/market', { animated: false });
  await navController.navigateRoot(['/tabs/orders', ...orderId]);
}
