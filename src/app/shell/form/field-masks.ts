import { fill } from '../widgets/document-mask';
import type { Mask } from '../widgets/mask.directive';

/** "12/05/1990". The slashes come by themselves while the text grows, and can be deleted or typed. */
export const dateMask: Mask = {
  typed: /[\d/-]/,
  format: (text, grew) => {
    if (grew === false) return text;
    return text
      .replace(/^(\d{4})-(\d\d)-(\d\d)$/, '$3/$2/$1') // as phones fill dates in
      .replace(/\/+/g, '/')
      .replace(/^(\d\d)\/?(\d?)$/, '$1/$2')
      .replace(/^(\d\d)\/?(\d\d)\/?(\d{0,4})$/, '$1/$2/$3');
  },
};

/** "(98) 91234-5678" */
export const phoneMask: Mask = {
  typed: /\d/,
  format: (digits) => {
    const number = digits.replace(/^55(?=\d{11}$)/, ''); // filled in with the country's code
    return number.length < 3 ? number : fill('(00) 00000-0000', number);
  },
};

/** "1234 5678 1234 5678" */
export const cardNumberMask: Mask = {
  typed: /\d/,
  format: (digits) => digits.match(/\d{1,4}/g)?.join(' ') ?? '',
};

/** "12/25". A fifth digit finds no room; a pasted text that is no month and year stays as it is. */
export const expirationMask: Mask = {
  typed: /\d/,
  format: (digits) => {
    const date = digits.length === 5 ? digits.slice(0, 4) : digits.replace(/^(\d\d)20(\d\d)$/, '$1$2');
    return date.length > 4 ? date : date.replace(/^(\d\d)(\d+)$/, '$1/$2');
  },
};
