/*
 * Tests `OffersService` against a simulated shop: which address it settles on, and how it brings
 * differing server answers into one shape. Fees are read through `packageFee`, so the service and
 * that rule are tested together.
 */
import { TestBed } from '@angular/core/testing';
import { shopping } from '../../testing/test-shop';
import type { CartPackage, MarketDelivery } from './electronics.model';
import { OffersService } from './offers.service';
import { packageFee } from './package-rules';

it('takes the added address, else the stored one, else the default, as long as the server has it', async () => {
  const { storage } = await shopping('marina', 110);
  const chosen = (addedId?: string) => TestBed.inject(OffersService).getAddress(110, addedId);

  // No address has the id 999, so the choice falls through to the default, 11.
  expect(await chosen('999')).toMatchObject({ id: 11 });
  await storage.set('vudureAddress', { id: 12, street: 'As it was' });
  // Only the id of the stored address counts: the street comes from the server, not from the
  // outdated copy.
  expect(await chosen()).toMatchObject({ id: 12, street: 'Rua do Farol Velho' });
  // The added address wins over the stored 12, even though it is out of range.
  expect(await chosen('13')).toMatchObject({ id: 13, within_range: { allowed: false } });
  await storage.set('vudureAddress', { id: 999 });
  expect(await chosen()).toMatchObject({ id: 11 });
});

it('tells a free delivery from none and from one with an odd fee, and drops a store without an offer', async () => {
  const { servers } = await shopping('marina', 110);
  const service = TestBed.inject(OffersService);
  // The answer has to be set before the request it is meant for, so both happen in one helper.
  const answered = (body: unknown, status = 200) => {
    servers.answerNext({ path: '/commerce/api/products/market-delivery/', status, body });
    return service.getMarketDelivery({ lat: -2.512, lng: -44.283 }, []);
  };
  const deliveryFor = (fee: unknown) => ({
    delivery: { delivery_data: { content: { delivery_tax: fee, items: [{ id: 1 }] } } },
  });

  // A missing fee means free, so 0 is expected and not undefined, which would stand for no
  // delivery.
  for (const fee of [null, undefined, 0]) expect(packageFeeOf(await answered(deliveryFor(fee)))).toBe(0);
  // A fee that is text must fail rather than pass as free.
  await expect(answered(deliveryFor('a combinar'))).rejects.toThrow();
  const nothing = { delivery: {}, pickup: { options: [] } };
  const unoffered = [
    { delivery: null, pickup: { options: [null, { market: {}, items: [] }] } },
    { delivery: { market: null, delivery_data: null }, pickup: null },
    { delivery: { delivery_data: { content: { delivery_tax: null, items: [] } } } },
  ];
  // Nulls, a store without items and a 404 all end in the same empty offers, so callers need to
  // know only one form of "nothing".
  for (const body of unoffered) expect(await answered(body)).toEqual(nothing);
  expect(await answered({ detail: 'Não encontrado.' }, 404)).toEqual(nothing);
});

function packageFeeOf(market_delivery: MarketDelivery): number | undefined {
  return packageFee({ delivery_type: 'delivery', market_delivery } as CartPackage);
}
