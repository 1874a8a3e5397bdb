import type { Location } from '../location/location.model';
import type { ListedMarket } from './market.model';
import { withDistance } from './with-distance';

const here = { street: 'Rua das Mangueiras', latLng: { lat: -2.5, lng: -44.3 } } as Location;
const city = { code: '2111300', name: 'São Luís', latLng: { lat: '-2.5', lng: '-44.3' } } as Location;
const kilometre = 1 / 111.19;

it.each([
  { place: 'here', location: here, away: 0.37, distance: '400 m' },
  { place: 'here', location: here, away: 0.04, distance: '0 m' },
  { place: 'here', location: here, away: 0.96, distance: '1.0 Km' },
  { place: 'here', location: here, away: 12, distance: '12.0 Km' },
  { place: 'a city', location: city, away: 12, distance: undefined },
  { place: 'nowhere', location: null, away: 12, distance: undefined },
])('$away km from $place reads $distance', ({ location, away, distance }) => {
  const market = {
    id: 1,
    location: { lat: -2.5 + away * kilometre, lng: -44.3 },
    distance: '7 Km',
  } as ListedMarket;
  expect(withDistance(market, location).distance).toBe(distance);
});

it('leaves a store without a position as it is', () => {
  const market = { id: 1, company_name: 'Borcelo', distance: '7 Km' };
  expect(withDistance(market, here)).toEqual(market);
});
