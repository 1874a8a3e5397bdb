/** Latitude, longitude. */
export type Position = [number, number];

/**
 * Holds the same point twice, in opposite orders: as text with the longitude first and as a pair
 * with the latitude first. city() makes both from one argument, which keeps them in agreement.
 */
interface City {
  id: number;
  name: string;
  state: string;
  code: string;
  /** "POINT (-44.3028 -2.5307)": longitude first. */
  coordinates: string;
  position: Position;
}

export interface Address {
  id: number;
  street: string;
  number: string | null;
  complement: string;
  district: string;
  city: string;
  state: string;
  zipcode: string;
  coordinates: Position;
  default: boolean;
  nickname: string | null;
  /**
   * The one field that addressAt() leaves absent unless the caller passes it.
   */
  location_discount?: number;
}

/** A street that postal codes, the maps library and the phone's position know. */
export interface Street {
  /**
   * Compared as exact text, hyphen included: '65000101' doesn't find '65000-101'.
   */
  zipcode: string;
  street: string;
  district: string;
  city: string;
  state: string;
  position: Position;
}

/** The cities that the group serves. */
export const cities: City[] = [
  city(3, 'Teresina', 'PI', '2211001', [-5.089, -42.803]),
  city(1, 'São Luís', 'MA', '2111300', [-2.5307, -44.3028]),
  city(4, 'Ribeirão Preto', 'SP', '3543402', [-21.1775, -47.8103]),
  city(2, 'Imperatriz', 'MA', '2105302', [-5.5265, -47.4765]),
];

/**
 * Has to stand below cities: street() reads that constant while this module loads, and would throw
 * if it weren't initialized yet. Postal codes must be unique, since streetWith() returns the first
 * match.
 */
export const streets: Street[] = [
  street('65000-101', 'Rua das Mangueiras', 'Centro', 'São Luís', [-2.529, -44.3005]),
  // With location discounts nearby.
  street('65000-102', 'Avenida dos Guarás', 'Jardim Guará', 'São Luís', [-2.512, -44.283]),
  street('65000-103', 'Rua do Farol Velho', 'Praia Mansa', 'São Luís', [-2.49, -44.26]),
  // Outside every delivery area.
  street('65000-104', 'Estrada do Igarapé', 'Sítio Grande', 'São Luís', [-2.66, -44.22]),
  street('65900-101', 'Rua dos Buritis', 'Centro', 'Imperatriz', [-5.5265, -47.4765]),
  street('64000-101', 'Rua das Carnaúbas', 'Centro', 'Teresina', [-5.089, -42.803]),
  street('14000-101', 'Rua dos Ipês', 'Centro', 'Ribeirão Preto', [-21.1775, -47.8103]),
];

/** An address in one of the known streets. */
export function addressAt(zipcode: string, differs: Partial<Address>): Address {
  const { position, ...place } = streetWith(zipcode);
  // Later entries win: defaults, then the street, then the caller's differences. With { number:
  // '41' } the default '100' gives way to '41', and an explicit null replaces it too. The
  // coordinates are the street's own array, so changing them in place would move the street and
  // its other addresses.
  return {
    id: 0,
    number: '100',
    complement: '',
    coordinates: position,
    default: false,
    nickname: null,
    ...place,
    ...differs,
  };
}

function streetWith(zipcode: string): Street {
  const street = streets.find((street) => street.zipcode === zipcode);
  // A mistyped code stops here instead of giving an address without a street.
  if (!street) throw new Error(`The demo knows no street with the postal code ${zipcode}.`);
  return street;
}

/** Kilometres as the crow flies. */
export function distance([latitude, longitude]: Position, [toLatitude, toLongitude]: Position): number {
  const kilometresOfDegree = 111.2;
  const north = toLatitude - latitude;
  // A degree of longitude shrinks with the cosine of the latitude, which Math.cos wants in
  // radians. The result treats the ground as flat, which suits short distances. From [-2.5307,
  // -44.3028] to [-2.529, -44.3005] it is 0.0017 degrees north and about 0.0023 east, so roughly
  // 0.32 km.
  const east = (toLongitude - longitude) * Math.cos((latitude * Math.PI) / 180);
  return Math.hypot(north, east) * kilometresOfDegree;
}

/** The places by their distance, the nearest first. */
export function nearest<T extends { position: Position }>(places: T[], position: Position): T[] {
  // Sorts a copy, so that a shared list such as cities keeps its own order. Places equally far
  // away stay in the order given.
  return places.toSorted((a, b) => distance(a.position, position) - distance(b.position, position));
}

/** Reads "-2.53,-44.3", as the app sends a position. Undefined when the text is none. */
export function positionOf(text?: string): Position | undefined {
  const [latitude, longitude] = (text ?? '').split(',').map(Number);
  // Letters become NaN and a text without a comma leaves the longitude undefined. Both are falsy,
  // so "-2.53,abc" gives undefined rather than half a position.
  return latitude && longitude ? [latitude, longitude] : undefined;
}

function city(id: number, name: string, state: string, code: string, position: Position): City {
  const [latitude, longitude] = position;
  // Turns the pair round for the text: [-5.089, -42.803] becomes "POINT (-42.803 -5.089)".
  return { id, name, state, code, coordinates: `POINT (${longitude} ${latitude})`, position };
}

function street(zipcode: string, street: string, district: string, city: string, position: Position): Street {
  // The name must match an entry of cities exactly, accents included. An unlisted city throws
  // nothing here, unlike an unknown postal code in streetWith(). Inside this function, city is the
  // parameter and hides the function of that name.
  const state = cities.find(({ name }) => name === city)?.state ?? '';
  return { zipcode, street, district, city, state, position };
}

/**
 * Pairs give the abbreviation first, whereas those of municipalities give the name first; each
 * map() destructures in its own order.
 */
export const states = [
  ['AC', 'Acre'],
  ['AL', 'Alagoas'],
  ['AP', 'Amapá'],
  ['AM', 'Amazonas'],
  ['BA', 'Bahia'],
  ['CE', 'Ceará'],
  ['DF', 'Distrito Federal'],
  ['ES', 'Espírito Santo'],
  ['GO', 'Goiás'],
  ['MA', 'Maranhão'],
  ['MT', 'Mato Grosso'],
  ['MS', 'Mato Grosso do Sul'],
  ['MG', 'Minas Gerais'],
  ['PA', 'Pará'],
  ['PB', 'Paraíba'],
  ['PR', 'Paraná'],
  ['PE', 'Pernambuco'],
  ['PI', 'Piauí'],
  ['RJ', 'Rio de Janeiro'],
  ['RN', 'Rio Grande do Norte'],
  ['RS', 'Rio Grande do Sul'],
  ['RO', 'Rondônia'],
  ['RR', 'Roraima'],
  ['SC', 'Santa Catarina'],
  ['SP', 'São Paulo'],
  ['SE', 'Sergipe'],
  ['TO', 'Tocantins'],
].map(([uf, name]) => ({ uf, name }));

/** What the city picker finds: name, state, code. */
export const municipalities = [
  ['Açailândia', 'MA', '2100055'],
  ['Bacabal', 'MA', '2101202'],
  ['Balsas', 'MA', '2101400'],
  ['Belém', 'PA', '1501402'],
  ['Belo Horizonte', 'MG', '3106200'],
  ['Brasília', 'DF', '5300108'],
  ['Caxias', 'MA', '2103000'],
  ['Codó', 'MA', '2103307'],
  ['Curitiba', 'PR', '4106902'],
  ['Fortaleza', 'CE', '2304400'],
  ['Goiânia', 'GO', '5208707'],
  ['Imperatriz', 'MA', '2105302'],
  ['Manaus', 'AM', '1302603'],
  ['Natal', 'RN', '2408102'],
  ['Palmas', 'TO', '1721000'],
  ['Parnaíba', 'PI', '2207702'],
  ['Picos', 'PI', '2208007'],
  ['Porto Alegre', 'RS', '4314902'],
  ['Recife', 'PE', '2611606'],
  ['Ribeirão Preto', 'SP', '3543402'],
  ['Rio de Janeiro', 'RJ', '3304557'],
  ['Salvador', 'BA', '2927408'],
  ['São Bernardo do Campo', 'SP', '3548708'],
  ['São Caetano do Sul', 'SP', '3548807'],
  ['São Carlos', 'SP', '3548906'],
  ['São Gonçalo', 'RJ', '3304904'],
  ['São João de Meriti', 'RJ', '3305109'],
  ['São José', 'SC', '4216602'],
  ['São José de Ribamar', 'MA', '2111201'],
  ['São José dos Campos', 'SP', '3549904'],
  ['São Leopoldo', 'RS', '4318705'],
  ['São Luís', 'MA', '2111300'],
  ['São Mateus', 'ES', '3204906'],
  ['São Paulo', 'SP', '3550308'],
  ['São Vicente', 'SP', '3551009'],
  ['Teresina', 'PI', '2211001'],
  ['Timon', 'MA', '2112209'],
].map(([name, uf, code]) => ({ name, uf, code }));
