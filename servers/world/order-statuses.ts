export const Status = {
  received: 1,
  unpaid: 22,
  inReview: 9,
  paid: 13,
  delivered: 6,
  cancelled: 7,
  expired: 8,
  refunded: 21,
};

export const statusNames: Record<number, string> = {
  1: 'Pedido recebido',
  22: 'Pagamento pendente',
  9: 'Pedido em análise',
  13: 'Pagamento confirmado',
  14: 'Pagamento finalizado',
  2: 'Em separação',
  20: 'Em transferência',
  26: 'Recebido no centro',
  5: 'Pronto para entrega',
  19: 'Pronto para coleta',
  3: 'Saiu para entrega',
  4: 'Pronto para retirada',
  6: 'Entregue',
  7: 'Cancelado',
  8: 'Pagamento Expirado',
  21: 'Estornado',
};

/** The statuses of an order that goes well, from the earliest on. Each order's way is a part of them. */
const course = [1, 22, 9, 13, 14, 2, 20, 26, 5, 19, 3, 4, 6];

export const ways = {
  delivery: [13, 2, 5, 3, 6],
  pickup: [13, 2, 4, 6],
  fromCenter: [13, 2, 20, 26, 5, 3, 6],
};

export function isCalledOff(status: number): boolean {
  return !course.includes(status);
}

export function isFinished(status: number): boolean {
  return status === Status.delivered || isCalledOff(status);
}

/** For an order that isn't finished; the status need not lie on its way. */
export function nextStatus(way: number[], status: number): number {
  return way.find((step) => course.indexOf(step) > course.indexOf(status))!;
}

/** What an order has been through when it stands in a status, that one included. */
export function statusesUpTo(way: number[], status: number): number[] {
  if (isCalledOff(status)) return [way[0], status];
  return [...way.filter((step) => course.indexOf(step) < course.indexOf(status)), status];
}
