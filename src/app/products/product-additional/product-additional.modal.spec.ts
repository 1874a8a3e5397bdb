/*
 * Renders the services sheet for a product of 100 with two services, ticks checkboxes by sending
 * Ionic's change event, and compares the totals shown and the data passed to the mocked `dismiss`.
 * Each test opens its own sheet.
 */
import { TestBed } from '@angular/core/testing';
import { ModalController } from '../../shell/core/modal-controller';
import { ProductAdditionalModal } from './product-additional.modal';

/**
 * The second price is a text, so the totals also prove that prices are added as numbers and not
 * joined as texts.
 */
const additionals = [
  { id: 1, name: 'Montagem', price: 30 },
  { id: 2, name: 'Instalação', price: '89.90' },
];

async function open(low_price: number | null = null, discount = 0) {
  const dismiss = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: ModalController, useValue: { dismiss } }] });
  const fixture = TestBed.createComponent(ProductAdditionalModal);
  fixture.componentRef.setInput('product', { name: 'Armário', price: 100, low_price, additionals });
  fixture.componentRef.setInput('discount', discount);
  await fixture.whenStable();
  // Queries afresh at each call, so that elements rendered after a tick are found too.
  const all = (selector: string) => [
    ...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>(selector),
  ];
  async function tick(index: number, checked: boolean) {
    all('ion-checkbox')[index].dispatchEvent(new CustomEvent('ionChange', { detail: { checked } }));
    await fixture.whenStable();
  }
  const texts = (selector: string) => all(selector).map((element) => element.textContent.trim());
  return { dismiss, tick, texts, tap: (selector: string) => all(selector)[0].click() };
}

// With a low price of 90 and a discount of 5, the first service gives 90 - 5 + 30 = 115. The first
// is ticked in each case, yet the second total doesn't include its 30.
it.each([
  { low: null, discount: 0, struck: [], totals: ['R$ 130,00', 'R$ 189,90'] },
  { low: 90, discount: 0, struck: ['R$ 100,00'], totals: ['R$ 120,00', 'R$ 179,90'] },
  { low: 90, discount: 5, struck: ['R$ 100,00'], totals: ['R$ 115,00', 'R$ 174,90'] },
])('totals each service alone with the product: $totals', async ({ low, discount, struck, totals }) => {
  const { texts, tick } = await open(low, discount);
  await tick(0, true);
  expect(texts('s')).toEqual(struck);
  expect(texts('.is-total dd')).toEqual(totals);
});

// Ticking and unticking leaves nothing chosen, so the first tap must not dismiss. Then the second
// service is ticked before the first, and the answer is still [1, 2].
it('goes on with services only while one is ticked, and names them in the order of the list', async () => {
  const { dismiss, tick, tap } = await open();
  await tick(0, true);
  await tick(0, false);
  tap('vendaro-button');
  expect(dismiss).not.toHaveBeenCalled();
  await tick(1, true);
  await tick(0, true);
  tap('vendaro-button');
  expect(dismiss).toHaveBeenCalledWith([1, 2]);
});

it.each([
  { way: 'vendaro-button-empty', answer: [] },
  { way: 'app-back-arrow', answer: undefined },
])('$way answers $answer whatever is ticked', async ({ way, answer }) => {
  const { dismiss, tick, tap } = await open();
  await tick(0, true);
  tap(way);
  // Mapping all the calls to their first argument also checks that the sheet was dismissed exactly
  // once.
  expect(dismiss.mock.calls.map(([data]: unknown[]) => data)).toEqual([answer]);
});
