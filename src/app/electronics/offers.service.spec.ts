import { TestBed } from '@angular/core/testing';
import { shopping } from '../../testing/test-shop';
import { OffersService } from './offers.service';

it('takes the added address, else the stored one, else the default, as long as the server has it', async () => {
  const { storage } = await shopping('marina', 110);
  const chosen = (addedId?: string) => TestBed.inject(OffersService).getAddress(110, addedId);

  expect(await chosen('999')).toMatchObject({ id: 11 });
  await storage.set('vudureAddress', { id: 12, street: 'As it was' });
  expect(await chosen()).toMatchObject({ id: 12, street: 'Rua do Farol Velho' });
  expect(await chosen('13')).toMatchObject({ id: 13, within_range: { allowed: false } });
  await storage.set('vudureAddress', { id: 999 });
  expect(await chosen()).toMatchObject({ id: 11 });
});

it('never takes a delivery without a fee for a free one, and drops a store without an offer', async () => {
  const { servers } = await shopping('marina', 110);
  const service = TestBed.inject(OffersService);
  const answered = (body: object) => {
    servers.answerNext({ path: '/commerce/api/products/market-delivery/', status: 200, body });
    return service.getMarketDelivery({ lat: -2.512, lng: -44.283 }, []);
  };

  const content = { delivery_tax: null, items: [{ id: 1 }] };
  await expect(answered({ delivery: { delivery_data: { content } } })).rejects.toThrow();
  expect(await answered({ delivery: null, pickup: { options: [null, { market: {}, items: [] }] } })).toEqual({
    delivery: {},
    pickup: { options: [] },
  });
});
