import { padEndCep } from './pad-end-cep';
import { placeSummary } from './place-summary';

const component = (long_name: string, short_name: string, ...types: string[]) => ({
  long_name,
  short_name,
  types,
});
const place = {
  formatted_address: 'Praça do Sol, 4 - São Luís',
  address_components: [
    component('4', '4', 'street_number'),
    component('Centro', 'Centro', 'political', 'sublocality_level_1'),
    component('Grande São Luís', 'GSL', 'administrative_area_level_2'),
    component('São Luís', 'São Luís', 'locality'),
    component('Maranhão', 'MA', 'administrative_area_level_1'),
    component('', '', 'country'),
    component('65010', '65010', 'postal_code_prefix'),
  ],
};

it('reads each part by its first type, the city from whichever comes first', () => {
  const summary = {
    streetNumber: '4',
    streetName: 'Praça do Sol',
    city: 'Grande São Luís',
    postalCode: '65010',
  };
  expect(placeSummary(place)).toEqual({ ...summary, state: 'Maranhão' });
  expect(placeSummary(place, { anyDistrict: true, shortState: true })).toEqual({
    ...summary,
    neighboorhood: 'Centro',
    state: 'MA',
  });
});

it.each([
  ['65010', '65010-000'],
  ['65000-101', '65000-101'],
  [undefined, ''],
])('the postal code %s becomes %s', (text, code) => {
  expect(padEndCep(text)).toBe(code);
});
