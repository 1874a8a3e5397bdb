/*
 * Drives the store list without its template and looks at what it dismisses with, since that
 * answer is all the opener gets. Covered are the preselected first store, a later tap, an earlier
 * choice left alone and an empty list.
 */
import { TestBed } from '@angular/core/testing';
import { ModalController } from '../../shell/core/modal-controller';
import type { PickupOption } from '../electronics.model';
import { ListAddressStoreModal } from './list-address-store.modal';

const storeAt = (id: number, coordinates?: object) =>
  ({ market: { id, company_name: `Loja ${id}`, coordinates }, items: [] }) as unknown as PickupOption;

/**
 * The inputs must be set before `detectChanges`, which runs `ngOnInit`, where the distances and
 * the preselection are made.
 */
function open(options: PickupOption[], chooseStore: PickupOption | null) {
  const dismiss = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: ModalController, useValue: { dismiss } }] });
  TestBed.overrideComponent(ListAddressStoreModal, { set: { imports: [], template: '' } });
  const fixture = TestBed.createComponent(ListAddressStoreModal);
  fixture.componentRef.setInput('marketDelivery', { pickup: { options } });
  fixture.componentRef.setInput('chooseAddress', { coordinates: [-2.53, -44.3] });
  fixture.componentRef.setInput('chooseStore', chooseStore);
  fixture.detectChanges();
  const confirm = async () => {
    await fixture.componentInstance.addStore();
    return dismiss.mock.lastCall?.[0] as PickupOption | null;
  };
  return { confirm, select: (id: number) => fixture.componentInstance.select(id) };
}

it('answers the first store, or the one last tapped, with its distance', async () => {
  // 0.031 degrees of latitude on one meridian are about 3.45 km, hence '3.4'. The second store has
  // no coordinates and so gets no distance.
  const options = [storeAt(1, { lat: -2.561, lng: -44.3 }), storeAt(2)];
  const { confirm, select } = open(options, null);
  expect(await confirm()).toBe(options[0]);
  select(2);
  expect(await confirm()).toBe(options[1]);
  expect(options.map(({ distance }) => distance)).toEqual(['3.4', undefined]);
});

it('answers nothing new while the earlier choice stands, nor without stores', async () => {
  const options = [storeAt(1), storeAt(2)];
  expect(await open(options, options[1]).confirm()).toBeNull();
  // TestBed can't be configured again once a component was created, so it is reset before the
  // second `open`.
  TestBed.resetTestingModule();
  expect(await open([], null).confirm()).toBeNull();
});
