/*
 * Drives the price sheet through its rendered elements. The helper fills the storage, renders the
 * modal for a product and hands back functions that type, tap and confirm. The sheet's answer is
 * read from what it passes to the mocked `dismiss`, while the remembered prices are read from the
 * storage itself.
 */
import { TestBed } from '@angular/core/testing';
import { testPhone } from '../../../testing/test-phone';
import { StorageService } from '../../device/storage.service';
import { ModalController } from '../../shell/core/modal-controller';
import { PriceVariationModal } from './price-variation.modal';

/**
 * `differs` is spread last, so a case overrides just the prices that it names; otherwise the
 * allowed range is 8.50 to 12.
 */
async function open(differs: object = {}, stored: unknown = null) {
  const dismiss = vi.fn();
  const { storage } = testPhone();
  // Has to come before the component exists, because its loader reads this key as soon as the
  // sheet is rendered.
  await storage.set('pricesArray', stored);
  TestBed.configureTestingModule({
    providers: [
      { provide: ModalController, useValue: { dismiss } },
      { provide: StorageService, useValue: storage },
    ],
  });
  const fixture = TestBed.createComponent(PriceVariationModal);
  fixture.componentRef.setInput('product', { id: '7', price: 10, low_price: 8.5, max_price: 12, ...differs });
  await fixture.whenStable();
  const sheet = fixture.nativeElement as HTMLElement;
  const field = sheet.querySelector('ion-input');

  async function type(value: string) {
    field?.dispatchEvent(new CustomEvent('ionInput', { detail: { value } }));
    await fixture.whenStable();
  }
  async function tap(text: string) {
    const buttons = [...sheet.querySelectorAll<HTMLElement>('.v-pick, vendaro-button')];
    buttons.find((button) => button.textContent.includes(text))?.click();
    await fixture.whenStable();
  }
  /** What "Alterar valor" answers; undefined when it takes no tap. */
  async function confirm(): Promise<unknown> {
    await tap('Alterar valor');
    // The sheet dismisses only after its write to the storage, so this read gives that write time
    // to end before the answer is looked at.
    await storage.get('pricesArray');
    return dismiss.mock.lastCall?.[0];
  }
  return { storage, shown: () => field?.value, type, tap, confirm };
}

// A remembered 15 is cut to the highest price, 12. An entry of product 8 doesn't count for product
// 7, and a null entry does no harm.
it.each([
  { differs: {}, stored: null, shown: 'R$ 8,50' },
  { differs: { low_price: null }, stored: [{ id: 8, price: 9 }], shown: 'R$ 10,00' },
  { differs: {}, stored: [null, { id: 7, price: '9.90' }], shown: 'R$ 9,90' },
  { differs: {}, stored: [{ id: '7', price: 15 }], shown: 'R$ 12,00' },
])('starts at $shown with $stored stored', async ({ differs, stored, shown }) => {
  expect((await open(differs, stored)).shown()).toBe(shown);
});

// Typed digits count as cents: "R$ 8,501" is 8501 cents, so 85.01, which is cut to 12. Too low a
// price stays in the field but can't be confirmed. A lowest price of 8.504 is rounded, so 8.50 is
// enough, and a highest of 0 sets no limit.
it.each([
  { differs: {}, typed: '849', shown: 'R$ 8,49', answer: undefined },
  { differs: {}, typed: '850', shown: 'R$ 8,50', answer: 8.5 },
  { differs: {}, typed: '', shown: 'R$ 0,00', answer: undefined },
  { differs: {}, typed: 'R$ 8,501', shown: 'R$ 12,00', answer: 12 },
  { differs: { low_price: null }, typed: '999', shown: 'R$ 9,99', answer: undefined },
  { differs: { low_price: 8.504 }, typed: '850', shown: 'R$ 8,50', answer: 8.5 },
  { differs: { max_price: 0 }, typed: '-R$ 123,456', shown: 'R$ 1.234,56', answer: 1234.56 },
])('"$typed" for $differs shows $shown and answers $answer', async ({ differs, typed, shown, answer }) => {
  const sheet = await open(differs);
  await sheet.type(typed);
  expect(sheet.shown()).toBe(shown);
  expect(await sheet.confirm()).toBe(answer);
});

// The sheet starts at 9.90, "Padrão" makes it 10, and "Máximo" must leave it there. The old entry
// has the number 7 as its id and the new one the text "7", yet one replaces the other.
it("remembers one price a product, and ignores the chip of a price that it hasn't", async () => {
  const sheet = await open({ max_price: null }, [
    { id: 7, price: '9.90' },
    { id: 8, price: 3 },
  ]);
  await sheet.tap('Padrão');
  await sheet.tap('Máximo');
  expect(await sheet.confirm()).toBe(10);
  expect(await sheet.storage.get('pricesArray')).toEqual([
    { id: 8, price: 3 },
    { id: '7', price: 10 },
  ]);
});
