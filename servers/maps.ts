/*
 * Stands in for a postal code service, a maps service and a tile server, all fed from the fixed
 * list of streets. A search goes from predictions to a place: the `placeId` of a suggestion is the
 * id that the place route takes apart again. `placeAt` builds the long form of an address, which
 * the geocoding routes send as it is and the place route renames to other fields. No state is kept
 * between requests.
 */
import { area, browserScript, foreign } from './area.ts';
import { found } from './world/found.ts';
import { nearest, type Position, states, type Street, streets } from './world/places.ts';
import { digits, plain } from './world/text.ts';
import { drawTile } from './tile.ts';

/** Postal codes, addresses and the road map: outside services that know only the places of the demo. */
export const maps = area('/');
// This has to stand before the routes below: Hono runs handlers in the order in which they are
// registered, so a route registered earlier would answer without `foreign`.
for (const service of ['/cep/*', '/maps/*', '/tiles/*']) maps.use(service, foreign);

maps.get('/cep/ws/:zipcode/json/', (c) => {
  // Only digits are compared, so "65000-101" and "65000101" find the same street.
  const asked = digits(c.req.param('zipcode'));
  const street = streets.find(({ zipcode }) => digits(zipcode) === asked);
  // An unknown postal code is a normal answer with `erro`, not an HTTP error.
  if (!street) return c.json({ erro: true });
  const { street: logradouro, district: bairro, city: localidade, state: uf, zipcode: cep } = street;
  return c.json({ logradouro, bairro, localidade, uf, cep });
});

maps.get('/maps/library.js', browserScript('maps'));

/** The maps service knows this street by its name, but not where it is. */
const newStreet: Street = { ...streets[0], zipcode: '65000-199', street: 'Travessa Nova' };
const knownStreets = [...streets, newStreet];

/** The streets that fit a typed text, "Rua das Mangueiras 250, Brasil" or "65000101, Brasil". */
maps.get('/maps/predictions', (c) => {
  const words = plain(c.req.query('input') ?? '').match(/[a-z]+|\d+/g) ?? [];
  // A house number has at most seven digits, so the eight digits of a postal code stay a search
  // word. "Rua das Mangueiras 250, Brasil" gives the number 250 and the words rua, das and
  // mangueiras.
  const number = words.find((word) => /^\d{1,7}$/.test(word));
  const typed = words.filter((word) => word !== 'brasil' && word !== number);
  const fitting = knownStreets.filter(({ street, district, city, zipcode }) => {
    const own = plain(`${street} ${district} ${city} ${digits(zipcode)}`).split(' ');
    // Each typed word must begin some word of the street, in any order, so "mang rua" fits too. A
    // number alone, or only "Brasil", leaves no words and finds nothing.
    return typed.length > 0 && typed.every((word) => own.some((one) => one.startsWith(word)));
  });
  const suggestions = fitting.map((street) => {
    const mainText = [street.street, number].filter(Boolean).join(', ');
    const secondaryText = `${street.district}, ${street.city} - ${street.state}, Brasil`;
    return {
      placePrediction: {
        placeId: [street.zipcode, number].filter(Boolean).join('/'),
        text: { text: `${mainText}, ${secondaryText}` },
        mainText: { text: mainText },
        secondaryText: { text: secondaryText },
      },
    };
  });
  return c.json({ suggestions });
});

/** An id is the street's postal code, with "/250" when a number was typed. */
maps.get('/maps/places/:id', (c) => {
  // `:id` covers a single path segment, so the slash within an id must come percent-encoded.
  // Without a slash `number` is undefined and the place has no house number.
  const [zipcode, number] = c.req.param('id').split('/');
  const place = placeAt(found(knownStreets.find((street) => street.zipcode === zipcode)), number);
  // The new street carries the position copied from the first street, so its location must be
  // replaced by `null` here.
  return c.json({
    addressComponents: place.address_components.map(({ long_name, short_name, types }) => ({
      longText: long_name,
      shortText: short_name,
      types,
    })),
    formattedAddress: place.formatted_address,
    location: zipcode === newStreet.zipcode ? null : place.geometry.location,
  });
});

/** The places whose street and city a text names. */
maps.get('/maps/geocode/address', (c) => {
  const text = plain(c.req.query('text') ?? '');
  // This searches `streets`, not `knownStreets`, so the new street can't be located by its address
  // either.
  const named = streets.filter(({ street, city }) =>
    [street, city].every((name) => text.includes(plain(name))),
  );
  return c.json(named.map((street) => placeAt(street)));
});

/** The places around a position. There are none at sea. */
maps.get('/maps/geocode', (c) => {
  const position: Position = [Number(c.req.query('lat')), Number(c.req.query('lng'))];
  const [latitude, longitude] = position;
  // The sea is a box: latitude between -2.45 and 0, longitude between -45.3 and -43.3. The
  // position -2.4, -44.3 lies in it, -2.5, -44.3 does not.
  const atSea = latitude > -2.45 && latitude < 0 && Math.abs(longitude + 44.3) < 1;
  if (atSea) return c.json([]);
  const [first, second] = nearest(streets, position);
  // The answers run from exact to vague: the nearest street with a house number, the second
  // without, then only the district of the first.
  return c.json([placeAt(first, '100'), placeAt(second), districtOf(first)]);
});

maps.get('/tiles/:z/:x/:file{\\d+\\.png}', (c) => {
  const { x, file } = c.req.param();
  c.header('Cache-Control', 'max-age=86400');
  // `parseInt` stops at the dot, so "12.png" gives 12; the route's pattern makes sure that digits
  // come first.
  return c.body(drawTile(Number(x), parseInt(file)), 200, { 'Content-Type': 'image/png' });
});

/**
 * The place of a street without its `route` part. Its id gets a suffix, so that it differs from
 * that of the street itself.
 */
function districtOf(street: Street) {
  const place = placeAt(street);
  return {
    ...place,
    place_id: `${place.place_id}/district`,
    address_components: place.address_components.filter(({ types }) => types[0] !== 'route'),
    formatted_address: `${street.district}, ${street.city} - ${street.state}, Brasil`,
  };
}

function placeAt({ street, district, city, state, zipcode, position }: Street, number?: string) {
  // A state that is missing from the list is shown by its code.
  const stateName = states.find(({ uf }) => uf === state)?.name ?? state;
  const component = (long_name: string, type: string, short_name = long_name) => ({
    long_name,
    short_name,
    types: [type],
  });
  return {
    place_id: [zipcode, number].filter(Boolean).join('/'),
    address_components: [
      ...(number ? [component(number, 'street_number')] : []),
      component(street, 'route'),
      component(district, 'sublocality_level_1'),
      component(city, 'administrative_area_level_2'),
      component(stateName, 'administrative_area_level_1', state),
      component('Brasil', 'country', 'BR'),
      component(zipcode, 'postal_code'),
    ],
    formatted_address: `${street}${number ? `, ${number}` : ''} - ${district}, ${city} - ${state}, ${zipcode}, Brasil`,
    geometry: { location: { lat: position[0], lng: position[1] } },
  };
}
