import { digitsOf, type FieldFormat } from '../../../shell/form/field-format';

/** A landline or a mobile number; until it is complete, its bare digits. */
export const phoneFormat = digitFormat((digits) =>
  digits.slice(0, 11).replace(/^(\d{2})(\d{4,5})(\d{4})$/, '($1) $2-$3'),
);

export const cellPhoneFormat = digitFormat((digits) =>
  digits
    .slice(0, 11)
    .replace(/^(\d{2})/, '($1) ')
    .replace(/ (\d{5})(\d{4})$/, ' $1-$2'),
);

export const zipCodeFormat = digitFormat((digits) =>
  digits
    .slice(0, 8)
    .replace(/^(\d{2})/, '$1.')
    .replace(/(\.\d{3})(\d)/, '$1-$2'),
);

export const cpfFormat = digitFormat((digits) =>
  digits
    .slice(0, 11)
    .replace(/^(\d{3})/, '$1.')
    .replace(/^(.{4}\d{3})/, '$1.')
    .replace(/^(.{8}\d{3})/, '$1-'),
);

/** Letters of any language, and blanks. */
export const nameFormat: FieldFormat = (text) => text.replace(/[^\p{L}\p{M}\s]/gu, '');

/** Marks at the end come by themselves while typing, and can be deleted. */
function digitFormat(write: (digits: string) => string): FieldFormat {
  return (text, before) => {
    const written = write(digitsOf(text));
    return text.length > before.length ? written : written.replace(/\D+$/, '');
  };
}
