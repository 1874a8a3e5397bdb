import type { NavController } from '@ionic/angular/nav-controller';
import type { PixOrder } from '../../orders/order-pix-payment/order-pix-payment.modal';
import type { ModalController } from '../../shell/core/modal-controller';
import { endsStoresTab } from '../../shell/core/tab-bar.service';

/** The `info` of a navigation to the success page that comes from a purchase, not from the way back. */
export const justPlaced = 'justPlaced';

export const loadPixCode = () => import('../../orders/order-pix-payment/order-pix-payment.modal');

export async function showPixCode(modals: ModalController, order: PixOrder): Promise<void> {
  const { OrderPixPaymentModal } = await loadPixCode();
  // The purchase's overlay still lies over it: who saw it rise there would only wait longer.
  await OrderPixPaymentModal.open(modals, order, { animated: false });
}

/** Of an order that was made, but that no list names. */
export const unlistedId = 0;

/** Shows the orders, or one of them. The stores' tab is ended, so that it won't come back to the purchase. */
export async function leaveForOrders(navController: NavController, orderId?: string): Promise<void> {
  const isListed = orderId !== undefined && orderId !== String(unlistedId);
  const route = isListed ? ['/tabs/orders', orderId] : ['/tabs/orders'];
  await navController.navigateRoot(route, { info: endsStoresTab });
}
