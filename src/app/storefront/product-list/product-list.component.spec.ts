import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { shopping } from '../../../testing/test-shop';
import { browserStorage } from '../../device/text-stores';
import { ModalController } from '../../shell/core/modal-controller';
import { ShelfService } from '../shelf.service';
import { ProductListComponent } from './product-list.component';

it('keeps its place when its store comes back before the phone has found the customer again', async () => {
  TestBed.overrideProvider(ModalController, { useValue: {} });
  TestBed.overrideComponent(ProductListComponent, { set: { imports: [], template: '' } });
  const { visits, buyFor, enter } = await shopping('renata', 109);
  await buyFor(601);
  const visit = await firstValueFrom(visits.visit$);
  const read = vi.spyOn(TestBed.inject(ShelfService), 'read');
  const list = TestBed.createComponent(ProductListComponent);
  list.componentRef.setInput('marketId', 109);
  await vi.waitFor(() => expect(read).toHaveBeenCalledOnce());

  const { get } = browserStorage;
  vi.spyOn(browserStorage, 'get').mockImplementation(async (key) => {
    await new Promise((resolve) => setTimeout(resolve, 20));
    return get(key);
  });
  await enter(101);
  visits.begin(visit!);
  visits.buyer();
  await list.whenStable();
  expect(read).toHaveBeenCalledOnce();
});
