/*
 * Asks for the ways in the same order as the standard page: the list first, then the store. A row
 * without a target expects no way at all, as when categoryList is 'false' or a search of all
 * stores ended without an addition.
 */
import { wayToList, wayToStore } from './way-out';

const store = ['/tabs/market', 'market-detail'];

it.each([
  { opener: { selectionId: '2', categoryList: 'true' }, to: ['/tabs/market', 101, 'selection', '2'] },
  {
    opener: { categoryList: 'true', brandModal: '{}' },
    to: ['/tabs/market/product', 'product-category-list', { marketId: 101 }],
  },
  { opener: { categoryList: 'false' } },
  { opener: { result_all_search: 'true' }, added: true, to: [...store, 101] },
  { opener: { result_all_search: 'true' } },
  {
    opener: { selectedCategory: '4', push: '1', brandModal: '{}' },
    to: [...store, 101, { selectedCategory: '4' }],
  },
  {
    opener: { brandModal: '{}' },
    to: ['/tabs/market', 'market-detail-forca-de-vendas', 101, { brandModal: '{}' }],
  },
])('a page opened with $opener leads to $to', ({ opener, added = false, to }) => {
  expect((wayToList(opener, 101) ?? wayToStore(opener, 101, { added }))?.commands).toEqual(to);
});
