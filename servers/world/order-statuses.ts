export const Status = {
  received: 1,
  unpaid: 22,
  inReview: 9,
  paid: 13,
  settled: 14,
  packing: 2,
  inTransfer: 20,
  atCenter: 26,
  packed: 5,
  awaitingCourier: 19,
  onItsWay: 3,
  readyForPickup: 4,
  delivered: 6,
  cancelled: 7,
  expired: 8,
  refunded: 21,
};

export const statusNames: Record<number, string> = {
  [Status.received]: 'Pedido recebido',
  [Status.unpaid]: 'Pagamento pendente',
  [Status.inReview]: 'Pedido em análise',
  [Status.paid]: 'Pagamento confirmado',
  [Status.settled]: 'Pagamento finalizado',
  [Status.packing]: 'Em separação',
  [Status.inTransfer]: 'Em transferência',
  [Status.atCenter]: 'Recebido no centro',
  [Status.packed]: 'Pronto para entrega',
  [Status.awaitingCourier]: 'Pronto para coleta',
  [Status.onItsWay]: 'Saiu para entrega',
  [Status.readyForPickup]: 'Pronto para retirada',
  [Status.delivered]: 'Entregue',
  [Status.cancelled]: 'Cancelado',
  [Status.expired]: 'Pagamento Expirado',
  [Status.refunded]: 'Estornado',
};

/** All statuses of orders that go well, from the earliest on. No order passes every one of them. */
const course = [
  Status.received,
  Status.unpaid,
  Status.inReview,
  Status.paid,
  Status.settled,
  Status.packing,
  Status.inTransfer,
  Status.atCenter,
  Status.packed,
  Status.awaitingCourier,
  Status.onItsWay,
  Status.readyForPickup,
  Status.delivered,
];

/** The statuses that a paid order passes, by the way in which it reaches its buyer. */
export const ways = {
  delivery: [Status.paid, Status.packing, Status.packed, Status.onItsWay, Status.delivered],
  pickup: [Status.paid, Status.packing, Status.readyForPickup, Status.delivered],
  fromCenter: [
    Status.paid,
    Status.packing,
    Status.inTransfer,
    Status.atCenter,
    Status.packed,
    Status.onItsWay,
    Status.delivered,
  ],
};

export function isCalledOff(status: number): boolean {
  return !course.includes(status);
}

export function isFinished(status: number): boolean {
  return status === Status.delivered || isCalledOff(status);
}

/** For an order that isn't finished. Its status may be one that its way leaves out. */
export function nextStatus(way: number[], status: number): number {
  return way.find((step) => course.indexOf(step) > course.indexOf(status))!;
}

/** The statuses that an order has had when it stands in this one, which comes last. */
export function statusesUpTo(way: number[], status: number): number[] {
  if (isCalledOff(status)) return [way[0], status];
  return [...way.filter((step) => course.indexOf(step) < course.indexOf(status)), status];
}
