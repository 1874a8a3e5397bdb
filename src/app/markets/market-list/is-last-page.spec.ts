import { isLastPage } from './is-last-page';

it.each([
  { nbHits: 29, ids: [1], last: true },
  { nbHits: 30, ids: [1], last: false },
  { nbHits: 60, ids: [], last: true },
])('$nbHits stores, $ids.length of them on this page: last $last', ({ nbHits, ids, last }) => {
  expect(isLastPage({ nbHits, hits: ids.map((id) => ({ id, company_name: 'Centro' })) })).toBe(last);
});
