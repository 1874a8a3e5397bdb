import type { Department } from '../../products/category.model';
import type { CampaignItemPage, LoyaltyOffer } from '../../products/loyalty-offer.model';
import { type ShelfSources, shelvesOf } from './shelves-of';

const department = (id: number | string, ...sections: string[]): Department => ({
  id,
  name: String(id),
  logo: null,
  banner: null,
  count: null,
  sections: sections.map((name) => ({ id: name, name, categories: [] })),
});
const treeOf = (...departaments: Department[]) => ({ use_section_as_department: false, departaments });

const tree = treeOf(department('ofertas', 'a', 'b'), department('cashback', 'c'));
const loyalty: CampaignItemPage = { data: [{} as LoyaltyOffer], total: 1 };
const buyAgain = department('again');

it.each<[string, ShelfSources, string]>([
  ['both own departments', { tree, loyalty, buyAgain }, 'ofertas,Cliente Vendaro,again,cashback'],
  ['no loyalty offers', { tree, loyalty: { data: [], total: 0 }, buyAgain }, 'ofertas,again,cashback'],
  ['an empty store', { tree: treeOf(), loyalty }, 'Cliente Vendaro'],
  ['an id that the store has', { tree, buyAgain: department('cashback') }, 'ofertas,cashback'],
  ['a company', { tree, typeUserIsPJ: true }, 'ofertas'],
  [
    'a pet store that shows sections',
    {
      tree: { ...tree, use_section_as_department: true },
      loyalty,
      buyAgain,
      marketCategory: 'e3f7787e-68de-46c2-8d58-13e4199b07f7',
    },
    'a,again,Club Galpori Pet,b,c',
  ],
])('%s', (_case, sources, names) => {
  expect(shelvesOf(sources).map(({ name }) => name)).toEqual(names.split(','));
});
