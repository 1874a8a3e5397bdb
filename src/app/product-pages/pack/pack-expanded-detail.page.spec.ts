import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { shopping } from '../../../testing/test-shop';
import { ProductListItemService } from '../../products/product-list-item.service';
import type { Pack } from '../../products/product.model';
import { LoadingService } from '../../shell/core/loading.service';
import { ModalController } from '../../shell/core/modal-controller';
import { ConfigureProductModal } from './configure-product.modal';
import { PackExpandedDetailPage } from './pack-expanded-detail.page';

it('packs go into the cart item by item with their models, and a refused add stays on the page', async () => {
  const navigateBack = vi.fn();
  TestBed.overrideProvider(ModalController, { useValue: {} });
  TestBed.overrideProvider(NavController, { useValue: { navigateBack } });
  TestBed.overrideProvider(LoadingService, { useValue: { during: (work: () => unknown) => work() } });
  const { listed, world, servers } = await shopping();
  const [rice, brush] = [await listed(1), await listed(113)];
  const items = [
    { order: 2, quantity: 1, product: brush },
    { order: 1, quantity: 2, product: rice },
  ];
  TestBed.inject(ProductListItemService).handOverPack({ id: 1, name: 'Kit', price: 63.7, items } as Pack);
  vi.spyOn(ConfigureProductModal, 'open').mockImplementation((_modals, models) => {
    models.set(new Map([[items[0], brush.references[1]]]));
    return Promise.resolve(true);
  });
  const page = TestBed.createComponent(PackExpandedDetailPage);
  page.componentRef.setInput('marketId', '101');
  page.componentRef.setInput('selectionId', '2');
  const screen = page.nativeElement as HTMLElement;
  const tap = async (selector: string) => {
    await page.whenStable();
    screen.querySelector<HTMLElement>(selector)!.click();
    await page.whenStable();
  };

  await tap('[aria-label=Aumentar]');
  expect(screen.querySelector('.v-total')?.textContent).toContain('127,40');
  expect(screen.textContent).toContain('Configurar Lista');
  servers.answerNext({ path: '/commerce/api/cart/add-items', status: 400 });
  await tap('vendaro-button');
  await vi.waitFor(() => expect(screen.textContent).toContain('Adicionar'), 5000);
  expect(navigateBack).not.toHaveBeenCalled();

  await tap('vendaro-button');
  await vi.waitFor(
    () => expect(navigateBack).toHaveBeenCalledWith(['/tabs/market', '101', 'selection', '2']),
    5000,
  );
  expect(world.cart('marina', 101)).toMatchObject({
    total_price: 127.4,
    items: [{ quantity: 4 }, { quantity: 2, reference: { reference_description: 'Rosa' } }],
  });
});
