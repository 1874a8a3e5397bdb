/*
 * Checks that `pointOf` gives numbers for each form of position and undefined for missing or
 * partial ones. The order matters: an array holds latitude first, the POINT text longitude first,
 * so [-2.53, -44.3] and 'POINT (-44.30 -2.53)' are the same place.
 */
import type { Location } from './location.model';
import { pointOf } from './point-of';

it.each([
  {
    kind: 'served city',
    location: { coordinates: 'POINT (-44.30 -2.53)' },
    point: { lat: -2.53, lng: -44.3 },
  },
  {
    kind: 'chosen city',
    location: { latLng: { lat: '-2.53', lng: '-44.30' } },
    point: { lat: -2.53, lng: -44.3 },
  },
  { kind: 'address', location: { coordinates: [-2.53, -44.3] }, point: { lat: -2.53, lng: -44.3 } },
  { kind: 'address without a position', location: { coordinates: null }, point: undefined },
  { kind: 'city without a point', location: { coordinates: 'POINT EMPTY' }, point: undefined },
  { kind: 'city with empty texts', location: { latLng: { lat: '', lng: '' } }, point: undefined },
  { kind: 'half a position', location: { coordinates: [-2.53] }, point: undefined },
])('a $kind lies at $point', ({ location, point }) => {
  expect(pointOf(location as Location)).toEqual(point);
});
