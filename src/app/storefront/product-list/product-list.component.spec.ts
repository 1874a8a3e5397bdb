/*
 * Checks that a visit to another store and back doesn't make the list read its products a second
 * time.
 */
import { TestBed } from '@angular/core/testing';
import { shopping } from '../../../testing/test-shop';
import { ModalController } from '../../shell/core/modal-controller';
import { ShelfService } from '../shelf.service';
import { ProductListComponent } from './product-list.component';

it('keeps its place when its store comes back', async () => {
  TestBed.overrideProvider(ModalController, { useValue: {} });
  // Without a template only the class runs: its question, its effect and its reads.
  TestBed.overrideComponent(ProductListComponent, { set: { imports: [], template: '' } });
  const { visits, buyFor, enter } = await shopping('renata', 109);
  await buyFor(601);
  const read = vi.spyOn(TestBed.inject(ShelfService), 'read');
  const list = TestBed.createComponent(ProductListComponent);
  list.componentRef.setInput('marketId', 109);
  // The first read must have happened before the store changes, or the count at the end would
  // prove nothing.
  await vi.waitFor(() => expect(read).toHaveBeenCalledOnce());

  await enter(101);
  await list.whenStable();
  visits.enter(109);
  await list.whenStable();
  // Still the one read from before: the question kept its value while store 101 was current, and
  // the one asked on the return to 109 is equal to it.
  expect(read).toHaveBeenCalledOnce();
});
