import type { CartItem } from '../cart/cart.model';
import { sameValues } from '../shell/core/same-values';
import { goodsSaid } from './confirmation';

const blue = { id: 1, image: '', reference_description: 'Azul' };
const line = { quantity: 1, price: 10, additionals: [], bonus: null, reference: null };
const phone = { ...line, product: { name: 'Celular' }, reference: blue } as unknown as CartItem;
const wardrobe = {
  ...line,
  product: { name: 'Armário' },
  additionals: [
    { id: 1, name: 'Montagem', price: 0 },
    { id: 2, name: 'Garantia', price: 5 },
  ],
  bonus: [{ image: '', name: 'Cabide', quantity: 2 }],
} as unknown as CartItem;

it.each([
  { what: 'another order', goods: [wardrobe, phone], says: 'the same' },
  {
    what: 'another order of services',
    goods: [phone, { ...wardrobe, additionals: wardrobe.additionals.toReversed() }],
    says: 'the same',
  },
  { what: 'a unit more', goods: [{ ...phone, quantity: 2 }, wardrobe], says: 'something else' },
  {
    what: 'another model',
    goods: [{ ...phone, reference: { ...blue, reference_description: 'Rosa' } }, wardrobe],
    says: 'something else',
  },
  {
    what: 'a free service less',
    goods: [phone, { ...wardrobe, additionals: [wardrobe.additionals[1]] }],
    says: 'something else',
  },
  { what: 'a gift less', goods: [phone, { ...wardrobe, bonus: [] }], says: 'something else' },
])('with $what a list of goods says $says', ({ goods, says }) => {
  const isSame = sameValues(goodsSaid(goods), goodsSaid([phone, wardrobe]));
  expect(isSame).toBe(says === 'the same');
});
