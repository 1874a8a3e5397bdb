/*
 * Keeps repeated orders in the world and turns them into records. A subscription holds the order
 * itself, so each record is worked out anew from the order's lines.
 */
import { day } from './dates.ts';
import { found } from './found.ts';
import { cents, sum } from './items.ts';
import type { Order, Subscription } from './order-record.ts';
import type { World } from './world.ts';

export const frequencies = [
  { id: 1, description: 'Semanal', days: 7 },
  { id: 2, description: 'Quinzenal', days: 15 },
  { id: 3, description: 'Mensal', days: 30 },
];

/** From now on the order is repeated. */
export function subscribe(world: World, order: Order, frequency: number): void {
  // The counter rises before its value is used, so it always holds the last id given.
  world.subscriptions.push({ id: ++world.lastIds.subscription, order, frequency, removed: [] });
}

/**
 * The next date counts from the day of the call: frequency 2 gives `day(15)`.
 */
export function subscriptionRecord(world: World, { id, order, frequency, removed }: Subscription) {
  const { market, service_tax, delivery_tax } = order.record;
  const { company_name, image } = world.store(market.id);
  // Removed lines leave the count, the total and the list, while both fees stay those of the
  // original order.
  const lines = order.bought.items.filter((line) => !removed.includes(line.id));
  return {
    id,
    market: { company_name, image },
    date_to_next_order: day(found(frequencies.find((one) => one.id === frequency)).days),
    total_items: lines.length,
    total_recurrence_price: cents(sum(lines, (line) => line.total_price)),
    origin_service_tax: service_tax,
    origin_delivery_tax: delivery_tax,
    itens: lines.map(({ id, quantity, price, product: { image, brand, name } }) => ({
      id,
      image,
      quantity,
      brand,
      name,
      price,
    })),
  };
}
