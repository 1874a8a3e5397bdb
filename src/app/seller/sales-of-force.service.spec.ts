import { TestBed } from '@angular/core/testing';
import { shopping } from '../../testing/test-shop';
import { ModalController } from '../shell/core/modal-controller';
import { SalesOfForceService } from './sales-of-force.service';

const query = { marketId: 301, priceTable: 'MA', document: '1&x=2' };
const combo = '/commerce/api/products/market/301/campaigns/progressive/0/';

it.each([
  { who: 'a salesperson without wallets', is_seller: true, wallets: 'product_wallets[]=&' },
  { who: 'a customer', is_seller: false, wallets: '' },
])('$who asks for combo 0', async ({ is_seller, wallets }) => {
  TestBed.configureTestingModule({ providers: [{ provide: ModalController, useValue: {} }] });
  const { servers, storage } = await shopping('renata', 301);
  await storage.set('externalProfile', { is_seller, seller: { product_wallets: [] } });

  await expect(TestBed.inject(SalesOfForceService).getProgressiveCombo(query, 0)).rejects.toThrow();

  expect(servers.receivedAt('GET', combo)[0].url).toBe(
    `${combo}?${wallets}price_table=MA&document=1%26x%3D2`,
  );
});

it('a customer of whom the server knows no discount lists and combos has none', async () => {
  TestBed.configureTestingModule({ providers: [{ provide: ModalController, useValue: {} }] });
  const { servers } = await shopping('renata', 301);
  const sales = TestBed.inject(SalesOfForceService);
  servers.answerNext({ path: '*/campaigns/*', status: 404, times: 2 });
  expect(await sales.getListaSugerida(query)).toEqual({ results: [] });
  expect(await sales.getProgressiveCombo(query)).toEqual({ results: [] });
});
