import type { Mask } from '../../../shell/widgets/mask.directive';

/** A landline or a mobile number; until it is complete, its bare digits. */
export const phoneMask: Mask = {
  typed: /\d/,
  format: (digits) => digits.slice(0, 11).replace(/^(\d{2})(\d{4,5})(\d{4})$/, '($1) $2-$3'),
};

export const cellPhoneMask: Mask = {
  typed: /\d/,
  format: (digits) =>
    digits
      .slice(0, 11)
      .replace(/^(\d{2})/, '($1) ')
      .replace(/ (\d{5})(\d{4})$/, ' $1-$2'),
};

export const zipCodeMask: Mask = {
  typed: /\d/,
  format: (digits) =>
    digits
      .slice(0, 8)
      .replace(/^(\d{2})/, '$1.')
      .replace(/(\.\d{3})(\d)/, '$1-$2'),
};

export const cpfMask: Mask = {
  typed: /\d/,
  format: (digits) =>
    digits
      .slice(0, 11)
      .replace(/^(\d{3})/, '$1.')
      .replace(/^(.{4}\d{3})/, '$1.')
      .replace(/^(.{8}\d{3})/, '$1-'),
};

/** Letters of any language, and blanks. */
export const nameMask: Mask = { typed: /[\p{L}\p{M}\s]/u, format: (letters) => letters };
