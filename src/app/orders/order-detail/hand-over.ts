import type { OrderCode } from '../order-code/order-code.modal';
import { currentStatus } from '../order-rules';
import { type Order, orderStatus } from '../order.model';

export interface HandOver {
  /** The button's label. */
  action: string;
  code: OrderCode;
}

const show = 'Mostre o código acima para o entregador';

/** The code to show at the door or the counter, while the order is about to change hands. */
export function handOverOf(order?: Order): HandOver | undefined {
  if (order?.delivery_type === 'delivery' && currentStatus(order) === orderStatus.outForDelivery) {
    return {
      action: 'Confirmar entrega',
      code: {
        title: 'Código para confirmação da entrega',
        msg: 'Utilize o código abaixo para fazer a confirmar o recebimento da sua compra.',
        code: order.delivery_code,
        show,
        type: 'delivery',
      },
    };
  }
  if (order?.delivery_type === 'pickup' && currentStatus(order) === orderStatus.readyForPickup) {
    return {
      action: 'Fazer retirada',
      code: {
        title: 'Código para retirada',
        msg: 'Utilize o código abaixo para fazer a retirada de sua compra.',
        code: order.order_number,
        show,
        type: 'pickup',
      },
    };
  }
  return undefined;
}
