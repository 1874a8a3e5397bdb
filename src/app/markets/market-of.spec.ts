import { homeMarketsOf, marketOf } from './market-of';

const odd = { odd: 1 };
const store = { id: 101, company_name: 'Centro' };

it.each([
  {
    given: { full_address: odd, minimum_purchase_amount: '50' },
    made: { full_address: null, minimum_purchase_amount: 50 },
  },
  { given: { company_name: 7, delivery_day: 'Hoje' }, made: { company_name: '7', delivery_day: null } },
  { given: { location: { lat: '-2.5', lng: odd } }, made: { location: { lat: -2.5, lng: null } } },
])('reads $made where a server wrote $given', ({ given, made }) => {
  expect(marketOf({ ...store, ...given })).toEqual({ ...store, ...made });
});

it('reckons with a distance that came as text', () => {
  const [near, unknown] = homeMarketsOf([
    { ...store, marketDistance: '2.8' },
    { ...store, marketDistance: 'perto' },
  ]);
  expect([near.marketDistance, unknown.marketDistance]).toEqual([2.8, null]);
});
