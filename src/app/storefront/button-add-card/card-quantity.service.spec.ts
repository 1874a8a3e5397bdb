import { TestBed } from '@angular/core/testing';
import { shopping } from '../../../testing/test-shop';
import { currentPrice } from '../../products/current-price';
import { ModalController } from '../../shell/core/modal-controller';
import { CardQuantityService } from './card-quantity.service';

it.each([
  { store: 106, item: 36, quantities: [6, 5, 7, 1], prices: [8.19, 8.99, 8.19, 8.99] },
  { store: 106, item: 36, quantities: [5, 6], prices: [8.99, 8.19] },
  { store: 106, item: 98, quantities: [1, 3], prices: [5.19, 5.19] },
  { store: 106, item: 99, quantities: [6], prices: [4.99] },
  { store: 108, item: 38, quantities: [2, 24, 23, 40], prices: [2.19, 1.89, 2.19, 1.89] },
  { store: 101, item: 36, quantities: [6], prices: [8.99] },
  { store: 101, item: 31, quantities: [5, 6, 5], prices: [7.99, 7.29, 7.99] },
])(
  'a card shows what the cart holds: $quantities of item $item in store $store',
  async ({ store, item, quantities, prices }) => {
    TestBed.overrideProvider(ModalController, { useValue: {} });
    const { listed, buyers, changes, world } = await shopping('marina', store);
    const cards = TestBed.inject(CardQuantityService);
    const product = await listed(item);
    const seen = [];
    for (const quantity of quantities) {
      const shown = () => currentPrice(cards.priced(product, buyers.buyer()), buyers.buyer());
      await cards.updateQuantity(product, quantity);
      const promised = shown();
      await changes.settled();
      const [line] = world.cartsOf('marina', store).flatMap(({ items }) => items);
      expect([line.quantity, line.price, line.price]).toEqual([quantity, promised, shown()]);
      seen.push(promised);
    }
    expect(seen).toEqual(prices);
  },
);
