/*
 * Renders the sheet with hand-made items and reads its text and toggles. `show` sets the market
 * before it creates the component, since the prices depend on it. The two controllers are empty
 * objects, which is enough as long as no test closes the sheet or goes to the store.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import type { Market } from '../../markets/market.model';
import { MarketService } from '../../markets/market.service';
import { ModalController } from '../../shell/core/modal-controller';
import { ListCartModal } from './list-cart.modal';

/**
 * Items are plain objects, so that a test names only the fields that matter to it.
 */
async function show(items: object[], market: Partial<Market> = {}) {
  TestBed.configureTestingModule({
    providers: [ModalController, NavController].map((provide) => ({ provide, useValue: {} })),
  });
  TestBed.inject(MarketService).setMarket(market as Market);
  const fixture = TestBed.createComponent(ListCartModal);
  fixture.componentRef.setInput('items', items);
  fixture.componentRef.setInput('marketId', 101);
  await fixture.whenStable();
  return { fixture, list: fixture.nativeElement as HTMLElement };
}

it('opens the gifts of one line at a time', async () => {
  const line = (bonus: unknown, targetItems = [{}]) => ({
    price: 5,
    product: { name: 'Suco' },
    bonus,
    campaign_data: { targetItems },
  });
  // Only the first two lines get a toggle: the third has a number as its bonus, and the fourth has
  // a gift but no target items.
  const { fixture, list } = await show([
    line([{ name: 'Copo', quantity: 2 }]),
    line([{ name: null, quantity: 1 }]),
    line(4.5),
    line([{ name: 'Copo', quantity: 1 }], []),
  ]);
  const toggles = list.querySelectorAll<HTMLElement>('[aria-expanded]');
  expect(toggles).toHaveLength(2);
  // The steps build on each other: the second tap closes the first line's gifts while it opens its
  // own, and the third closes those again. A gift without a name shows as a dash.
  for (const [index, gifts] of [
    [0, ['Copo2 Unidades']],
    [1, ['-1 Unidade']],
    [1, []],
  ] as const) {
    toggles[index].click();
    await fixture.whenStable();
    expect([...list.querySelectorAll('app-gift-list')].map(({ textContent }) => textContent)).toEqual(gifts);
  }
});

// Without a flag the tax is part of the shown price: 10 + 1.80 = 11.80. Each of the three flags
// leaves it out.
it.each([
  { market: {}, price: 'R$ 11,80' },
  { market: { is_external_sale: true }, price: 'R$ 10,00' },
  { market: { is_salesforce_flow: true }, price: 'R$ 10,00' },
  { market: { is_salesforce_galpori: true }, price: 'R$ 10,00' },
])('a product of R$ 10,00 and its ICMS costs $price in $market', async ({ market, price }) => {
  const { list } = await show([{ price: 10, icms_value: 1.8, product: { name: 'Suco' } }], market);
  expect(list.textContent).toContain(price);
});

// An item without `product` counts as a package's product. Its price may be text: '27.9' is shown
// as 27,90.
it("tells the quantities of a package's products", async () => {
  const { list } = await show([{ image: '', name: 'Arroz', price: '27.9', quantity: 3 }]);
  expect(list.textContent).toContain('ArrozR$ 27,903x');
});
