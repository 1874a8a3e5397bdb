/*
 * Drives the pack page through its buttons against the test shop and checks what ends up in that
 * shop's cart. The helper replaces modals, navigation and the loading service, hands a pack over
 * and only then creates the page, which reads the pack while it is constructed.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { shopping } from '../../../testing/test-shop';
import { ProductListItemService } from '../../products/product-list-item.service';
import type { Pack } from '../../products/product.model';
import { LoadingService } from '../../shell/core/loading.service';
import { ModalController } from '../../shell/core/modal-controller';
import { ConfigureProductModal } from './configure-product.modal';
import { PackExpandedDetailPage } from './pack-expanded-detail.page';

/** The page of a pack of two products, in a store whose wholesale prices may depend on the quantity. */
async function onPageOf(store: number, items: [item: number, quantity: number][]) {
  const navigateBack = vi.fn();
  // TestBed refuses overrides once something has been injected, so they come before the shop is
  // set up.
  TestBed.overrideProvider(ModalController, { useValue: {} });
  TestBed.overrideProvider(NavController, { useValue: { navigateBack } });
  // Runs the work straight away and returns its result.
  TestBed.overrideProvider(LoadingService, { useValue: { untilAnswered: (work: () => unknown) => work() } });
  const shop = await shopping('marina', store);
  // `order` runs against the list: of two items the first gets 2 and the second 1.
  const contents = await Promise.all(
    items.map(async ([item, quantity], index) => ({
      order: items.length - index,
      quantity,
      product: await shop.listed(item),
    })),
  );
  TestBed.inject(ProductListItemService).handOverPack({
    id: 1,
    name: 'Kit',
    price: 63.7,
    items: contents,
  } as Pack);
  const page = TestBed.createComponent(PackExpandedDetailPage);
  page.componentRef.setInput('marketId', String(store));
  page.componentRef.setInput('selectionId', '2');
  const screen = page.nativeElement as HTMLElement;
  const tap = async (selector: string) => {
    await page.whenStable();
    screen.querySelector<HTMLElement>(selector)!.click();
    await page.whenStable();
  };
  // Several awaited steps lie between the tap and the way back, so this polls for up to five
  // seconds.
  const hasLeft = () =>
    vi.waitFor(
      () => expect(navigateBack).toHaveBeenCalledWith(['/tabs/market', String(store), 'selection', '2']),
      5000,
    );
  return { ...shop, contents, screen, tap, navigateBack, hasLeft };
}

it('packs go into the cart item by item with their models, and a refused add stays on the page', async () => {
  const { contents, screen, tap, navigateBack, hasLeft, servers, world } = await onPageOf(101, [
    [113, 1],
    [1, 2],
  ]);
  // Plays the customer: it puts the second model of the first item into the page's own map and
  // answers true.
  vi.spyOn(ConfigureProductModal, 'open').mockImplementation((_modals, models) => {
    models.set(new Map([[contents[0], contents[0].product.references[1]]]));
    return Promise.resolve(true);
  });

  // From here on there are two packs: 2 × 63,70 is 127,40, and the items count 2 × 1 and 2 × 2.
  await tap('[aria-label=Aumentar]');
  expect(screen.querySelector('.v-total')?.textContent).toContain('127,40');
  expect(screen.textContent).toContain('Configurar Lista');
  servers.answerNext({ path: '/commerce/api/cart/add-items', status: 400 });
  await tap('vendaro-button');
  // "Adicionando..." doesn't contain this word, so the wait ends after the refused attempt is
  // over. "Configurar Lista" doesn't come back, as the models were already asked for.
  await vi.waitFor(() => expect(screen.textContent).toContain('Adicionar'), 5000);
  expect(navigateBack).not.toHaveBeenCalled();

  await tap('vendaro-button');
  await hasLeft();
  expect(world.cart('marina', 101)).toMatchObject({
    total_price: 127.4,
    items: [{ quantity: 4 }, { quantity: 2, reference: { reference_description: 'Rosa' } }],
  });
});

it('a pack counts with what the cart holds for a price from a quantity on', async () => {
  const { tap, hasLeft, world } = await onPageOf(106, [
    [36, 1],
    [1, 1],
  ]);
  // Five in the cart and one from the pack make six, and the price expected below is the one for
  // six.
  world.putInCart('marina', { market: 106, item: 36, quantity: 5 });
  await tap('vendaro-button');
  await hasLeft();
  expect(world.cart('marina', 106).items[0]).toMatchObject({ quantity: 6, price: 8.19 });
});
