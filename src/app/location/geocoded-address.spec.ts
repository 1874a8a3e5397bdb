import type { MapsPlace } from '../device/maps.service';
import { convertGeolocationToAddress, nearest, streetsAround } from './geocoded-address';

const component = (long_name: string, ...types: string[]) => ({ long_name, short_name: long_name, types });

it('falls through to the next kind of part where the maps service knows none', () => {
  const place: MapsPlace = {
    formatted_address: 'Avenida Beira-Mar, São Luís - MA',
    address_components: [
      component('', 'locality'),
      component('São Luís', 'administrative_area_level_2'),
      component('65010', 'postal_code_prefix'),
      component('Centro', 'political', 'sublocality_level_1'),
    ],
  };
  expect(convertGeolocationToAddress(place)).toEqual({
    subThoroughfare: null,
    thoroughfare: 'Avenida Beira-Mar',
    subAdminArea: 'São Luís',
    adminArea: null,
    country: null,
    postalCode: '65010',
    subLocality: 'Centro',
    geometry: null,
  });
});

it('takes the first of the nearest streets, and none that has no position', () => {
  const streetAt = (name: string, lat?: number): MapsPlace => ({
    formatted_address: '',
    address_components: [component(name, 'route')],
    geometry: lat === undefined ? undefined : { location: { lat, lng: -44.3 } },
  });
  const places = [
    streetAt('far', -2.54),
    streetAt('nowhere'),
    streetAt('near', -2.531),
    streetAt('too', -2.531),
  ];
  const streets = streetsAround({ lat: -2.53, lng: -44.3 }, places);
  expect(streets.map(({ thoroughfare }) => thoroughfare)).toEqual(['far', 'near', 'too']);
  expect(nearest(streets)).toMatchObject({ thoroughfare: 'near', latitude: '-2.531', longitude: '-44.3' });
});
