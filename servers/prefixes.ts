/**
 * How the address of everything that a server answers begins. With the final "/" a page like /cashback stays
 * the app's.
 */
export const prefixes = [
  '/commerce/',
  '/polygon/',
  '/cashback/',
  '/campaigns/',
  '/partner/',
  '/search/',
  '/vr/',
  '/ticket/',
  '/chatbot/',
  '/site/',
  '/files/',
  '/cep/',
  '/viewer',
  '/maps/',
  '/tiles/',
  '/pixel/',
  '/recording/',
  '/img/',
  '/_demo/',
];
