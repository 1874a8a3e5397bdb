import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { shopping } from '../../../testing/test-shop';
import { CartChecksService } from './cart-checks.service';

it.each([
  { fate: { repeat: true }, stock: 1, told: { updated: 1, removed: 0, emptied: 0 } },
  { fate: { repeat: true }, stock: 0, told: { updated: 0, removed: 1, emptied: 1 } },
  { fate: { lose: true }, stock: 1, told: { updated: 1, removed: 0, emptied: 0 } },
  { fate: { lose: true }, stock: 0, told: { updated: 0, removed: 1, emptied: 1 } },
])('tells what a check has changed, though no answer does: $fate, $stock left', async (plan) => {
  const { cartService, changes, servers, world } = await shopping();
  const { id } = world.putInCart('marina', { market: 101, item: 1, quantity: 2 });
  world.stock[101001] = plan.stock;
  await cartService.cartLoad();
  const parent = TestBed.inject(Injector);
  const checks = Injector.create({ providers: [CartChecksService], parent }).get(CartChecksService);
  servers.answerNext({ path: '*/update', ...plan.fate });
  expect(await checks.check(id)).toBe(true);
  await changes.settled();
  const check = checks.cartChanged(id);
  const updated = check?.updated_items.length;
  const removed = check?.removed_items.length;
  expect({ updated, removed, emptied: checks.emptied().length }).toEqual(plan.told);
});
