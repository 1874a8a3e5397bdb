import type { Mask } from '../widgets/mask.directive';
import { cardNumberMask, dateMask, expirationMask, phoneMask } from './field-masks';

const write = (mask: Mask, text: string, grew = true) =>
  mask.format([...text].filter((character) => mask.typed.test(character)).join(''), grew);

/** What a field shows once these keys were pressed one after the other; "<" deletes the last character. */
const typed = (mask: Mask, keys: string) =>
  [...keys].reduce(
    (text, key) => (key === '<' ? write(mask, text.slice(0, -1), false) : write(mask, text + key)),
    '',
  );

it.each([
  { mask: dateMask, keys: '12', shown: '12/' },
  { mask: dateMask, keys: '12051990', shown: '12/05/1990' },
  { mask: dateMask, keys: '12/05/1990', shown: '12/05/1990' },
  { mask: dateMask, keys: '1205<', shown: '12/05' },
  { mask: dateMask, keys: '1205<<<<6', shown: '12/6' },
  { mask: phoneMask, keys: '98', shown: '98' },
  { mask: phoneMask, keys: '9832123456', shown: '(98) 32123-456' },
  { mask: phoneMask, keys: '559123456789', shown: '(55) 91234-5678' },
  { mask: phoneMask, keys: '989<', shown: '98' },
  { mask: cardNumberMask, keys: '12345', shown: '1234 5' },
  { mask: cardNumberMask, keys: 'x', shown: '' },
  { mask: expirationMask, keys: '12', shown: '12' },
  { mask: expirationMask, keys: '122', shown: '12/2' },
  { mask: expirationMask, keys: '12259', shown: '12/25' },
])('shows $shown for the keys $keys', ({ mask, keys, shown }) => {
  expect(typed(mask, keys)).toBe(shown);
});

it.each([
  { mask: dateMask, pasted: '12051990', shown: '12/05/1990' },
  { mask: dateMask, pasted: '1990-05-12', shown: '12/05/1990' },
  { mask: phoneMask, pasted: '+55 98 91234-5678', shown: '(98) 91234-5678' },
  { mask: cardNumberMask, pasted: '1234-5678-1234-5678', shown: '1234 5678 1234 5678' },
  { mask: expirationMask, pasted: '12/2025', shown: '12/25' },
  { mask: expirationMask, pasted: '01/12/2025', shown: '01122025' },
])('shows $shown for the pasted $pasted', ({ mask, pasted, shown }) => {
  expect(write(mask, pasted)).toBe(shown);
});
