import { digitsOf, type FieldFormat, phoneDigitsOf } from '../../../shell/form/field-format';

/** A landline or a mobile number; until it is complete, its bare digits. */
export const companyPhoneFormat = digitFormat(
  (digits) => digits.slice(0, 11).replace(/^(\d{2})(\d{4,5})(\d{4})$/, '($1) $2-$3'),
  phoneDigitsOf,
);

/** "(98) 90000-0001". */
export const cellPhoneFormat = digitFormat(
  (digits) =>
    digits
      .slice(0, 11)
      .replace(/^(\d{2})/, '($1) ')
      .replace(/ (\d{5})(\d{4})$/, ' $1-$2'),
  phoneDigitsOf,
);

/** "65.000-101". */
export const zipCodeFormat = digitFormat((digits) =>
  digits
    .slice(0, 8)
    .replace(/^(\d{2})/, '$1.')
    .replace(/(\.\d{3})(\d)/, '$1-$2'),
);

/** "100.200.301-69". */
export const cpfFormat = digitFormat((digits) =>
  digits
    .slice(0, 11)
    .replace(/^(\d{3})/, '$1.')
    .replace(/^(.{4}\d{3})/, '$1.')
    .replace(/^(.{8}\d{3})/, '$1-'),
);

/** Letters of any language, blanks, and what stands in names such as "D'Ávila" and "Villas-Bôas". */
export const nameFormat: FieldFormat = (text) => text.replace(/[^\p{L}\p{M}\s'’-]/gu, '');

/** Writes the marks between the digits while the customer types. While he deletes, none stays at the end. */
function digitFormat(
  write: (digits: string) => string,
  read: (text: string) => string = digitsOf,
): FieldFormat {
  return (text, before) => {
    const written = write(read(text));
    return text.length > before.length ? written : written.replace(/\D+$/, '');
  };
}
