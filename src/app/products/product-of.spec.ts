import { productOf, productsOf } from './product-of';

const rice = { objectID: '7', name: 'Arroz', price: 5.5 };

it.each([
  { odd: null },
  { odd: { ...rice, objectID: undefined } },
  { odd: { ...rice, name: null } },
  { odd: { ...rice, name: '' } },
  { odd: { ...rice, price: null } },
  { odd: { ...rice, price: '' } },
  { odd: { ...rice, price: 'grátis' } },
  { odd: { ...rice, price: -1 } },
])('$odd costs its place in a list, and fails alone', ({ odd }) => {
  expect(productsOf([odd, rice]).map(({ id }) => id)).toEqual(['7']);
  expect(() => productOf(odd)).toThrow();
});

it.each([
  { given: { objectID: undefined, id: 8 }, made: { id: 8 } },
  {
    given: { price: '5.50', low_price: '4.90', is_low_price: true },
    made: { price: 5.5, low_price: 4.9, is_low_price: true },
  },
  { given: { low_price: null, is_low_price: true }, made: { is_low_price: false } },
  {
    given: { brand: null, bulk_portion: null, gallery: 'none' },
    made: { brand: '', bulk_portion: 0, icms: null, gallery: [], references: [], additionals: [] },
  },
  {
    given: { additionals: [{ id: 1, name: 'Montagem', price: '89.90' }, { id: 2, name: 'Garantia' }, null] },
    made: { additionals: [{ id: 1 }] },
  },
  {
    given: { brand: 5, description: { odd: 1 }, mva: '6', measure: { odd: 1 }, package_type_obj: 'caixa' },
    made: { brand: '5', description: '', mva: 6, measure: null, package_type_obj: null },
  },
  {
    given: { campaignsData: { title: { odd: 1 }, discountOverall: '10', targetItems: 'none' } },
    made: { campaignsData: { title: null, discountOverall: '10', targetItems: [] } },
  },
  { given: { supplier_id: 3, campaignsData: {} }, made: { supplier_id: 3, campaignsData: {} } },
])('makes $made of $given', ({ given, made }) => {
  expect(productOf({ ...rice, ...given })).toMatchObject(made);
});
