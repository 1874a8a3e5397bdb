import { TestBed } from '@angular/core/testing';
import { bulk } from './bulk.pipe';
import { MeasureComponent } from './measure.component';

it.each([
  { inputs: { measure: 500, measure_type: 'G' }, label: '500 g' },
  { inputs: { measure: 1, measure_type: 'UND' }, label: '1 unid.' },
  { inputs: { measure: 2, measure_type: 'kg' }, label: '2 kg' },
  { inputs: { measure: null, measure_type: 'UND' }, label: 'unid.' },
  { inputs: { isBulk: true, bulk_portion: undefined, measure: 2, measure_type: 'KG' }, label: '2 Kg' },
  { inputs: { isBulk: true, bulk_portion: 500 }, label: 'Porção de 500 g' },
  { inputs: { isBulk: true, bulk_portion: 1000 }, label: 'Porção de 1 Kg' },
  { inputs: { isBulk: true, bulk_portion: 1250 }, label: 'Porção de 1.25 Kg' },
])('measures a product: $label', async ({ inputs, label }) => {
  const product = TestBed.createComponent(MeasureComponent);
  for (const [name, value] of Object.entries(inputs)) product.componentRef.setInput(name, value);
  await product.whenStable();
  expect((product.nativeElement as HTMLElement).textContent?.trim()).toBe(label);
});

it.each([
  { grams: 500, weight: '500.00g' },
  { grams: 999.999, weight: '1000.00g' },
  { grams: 1000, weight: '1.00kg' },
])('weighs $grams grams as $weight', ({ grams, weight }) => {
  expect(bulk(grams)).toBe(weight);
});
