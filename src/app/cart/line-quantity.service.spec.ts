import { TestBed } from '@angular/core/testing';
import { shopping } from '../../testing/test-shop';
import { LineQuantityService } from './line-quantity.service';

/** In the wholesale store 106 it costs 8.99, and 8.19 from six on. */
const sugar = 36;

it('counts what is added together with what the line holds', async () => {
  const { listed, buyers, cartService, world } = await shopping('marina', 106);
  const [lines, product, buyer] = [TestBed.inject(LineQuantityService), await listed(sugar), buyers.buyer()];
  const held = [];
  for (const quantity of [5, 1, 1]) {
    const carts = await cartService.cartLoad();
    const entry = lines.priced({ id: product.id, quantity }, product, buyer, carts);
    await cartService.add(buyer, { products: [entry] });
    const [line] = world.cart('marina', 106).items;
    held.push([line.quantity, line.price]);
  }
  expect(held).toEqual([
    [5, 8.99],
    [6, 8.19],
    [7, 8.19],
  ]);
});
