import { isValidExpiry, validateCardNumberVR } from './card-rules';

it.each([
  ['07/29', true],
  ['06/29', false],
  ['01/30', true],
  ['12/28', false],
  ['13/35', false],
  ['00/35', false],
  ['12/3', false],
  ['12', false],
])('on the last evening of July 2029, the expiry %s is valid: %s', (text, valid) => {
  expect(isValidExpiry(text, new Date(2029, 6, 31, 23, 59))).toBe(valid);
});

it.each([
  ['6370 3600 0000 0007', undefined],
  ['6372 0100 0000 0006', undefined],
  ['6274 1600 0000 0000', 'O tipo de cartão VR Refeição não é permitido.'],
  ['6372 0200 0000 0000', 'O tipo de cartão VR Refeição não é permitido.'],
  ['4000 0000 0063 7036', 'O cartão informado não é da bandeira VR.'],
])('the VR form answers %s with %s', (number, refusal) => {
  expect(validateCardNumberVR(number)).toBe(refusal);
});
