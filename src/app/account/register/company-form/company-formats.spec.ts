/*
 * Runs the formats on typed text and then on shortened text, since the same digits come out
 * differently when the customer deletes.
 */
import { cellPhoneFormat, companyPhoneFormat, cpfFormat, nameFormat, zipCodeFormat } from './company-formats';

describe('formats of the company form', () => {
  // The phone of 9 digits stays bare, and an eleventh digit moves the hyphen. In the name the "2"
  // goes but "º" stays, because Unicode counts it as a letter.
  it.each([
    ['phone', companyPhoneFormat, '983200000', '983200000'],
    ['phone', companyPhoneFormat, '9832000000', '(98) 3200-0000'],
    ['phone', companyPhoneFormat, '(98) 3200-00001', '(98) 32000-0001'],
    ['cell phone', cellPhoneFormat, '9', '9'],
    ['cell phone', cellPhoneFormat, '98', '(98) '],
    ['cell phone', cellPhoneFormat, '9890000000', '(98) 90000000'],
    ['cell phone', cellPhoneFormat, '98900000001', '(98) 90000-0001'],
    ['cell phone', cellPhoneFormat, '+55 98 90000-0001', '(98) 90000-0001'],
    ['postal code', zipCodeFormat, '65', '65.'],
    ['postal code', zipCodeFormat, '65000', '65.000'],
    ['postal code', zipCodeFormat, '650001', '65.000-1'],
    ['postal code', zipCodeFormat, '650001019', '65.000-101'],
    ['CPF', cpfFormat, '123', '123.'],
    ['CPF', cpfFormat, '123.456.789', '123.456.789-'],
    ['CPF', cpfFormat, '12345678909', '123.456.789-09'],
    ['name', nameFormat, "José 2º Villas-Bôas d'Ávila", "José º Villas-Bôas d'Ávila"],
  ])('%s %#: %s', (_field, format, typed, written) => {
    // The empty text before makes each row count as typing, so marks at the end are kept, as in
    // "65.".
    expect(format(typed, '')).toBe(written);
  });

  it('lets a mark be deleted like a digit', () => {
    // "65" is shorter than "65.", so it counts as deleting: the format writes "65." again and then
    // strips the mark. Otherwise the customer could never get past it.
    expect(zipCodeFormat('65', '65.')).toBe('65');
    expect(zipCodeFormat('6', '65')).toBe('6');
    expect(cpfFormat('123.456.789', '123.456.789-')).toBe('123.456.789');
  });
});
