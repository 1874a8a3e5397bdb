import {
  cardNumberFormat,
  caretAfter,
  dateFormat,
  documentFormat,
  expirationFormat,
  type FieldFormat,
  phoneFormat,
} from './field-format';

/** What a field shows once these keys were pressed one after the other; "<" deletes the last character. */
function typed(format: FieldFormat, keys: string): string {
  return [...keys].reduce((text, key) => format(key === '<' ? text.slice(0, -1) : text + key, text), '');
}

it.each([
  { format: dateFormat, keys: '12', shown: '12/' },
  { format: dateFormat, keys: '12051990', shown: '12/05/1990' },
  { format: dateFormat, keys: '12/05/1990', shown: '12/05/1990' },
  { format: dateFormat, keys: '1205<', shown: '12/05' },
  { format: dateFormat, keys: '1205<<<6', shown: '12/6' },
  { format: phoneFormat, keys: '98', shown: '98' },
  { format: phoneFormat, keys: '9832123456', shown: '(98) 32123-456' },
  { format: phoneFormat, keys: '989123456789', shown: '(98) 91234-5678' },
  { format: phoneFormat, keys: '989<', shown: '98' },
  { format: phoneFormat, keys: '559912345678', shown: '(55) 99123-4567' },
  { format: cardNumberFormat, keys: '12345', shown: '1234 5' },
  { format: cardNumberFormat, keys: 'x', shown: '' },
  { format: expirationFormat, keys: '12', shown: '12' },
  { format: expirationFormat, keys: '122', shown: '12/2' },
  { format: expirationFormat, keys: '12259', shown: '12/25' },
  { format: documentFormat, keys: '123', shown: '123' },
  { format: documentFormat, keys: '12345678901', shown: '123.456.789-01' },
  { format: documentFormat, keys: '123456789012', shown: '12.345.678/9012' },
  { format: documentFormat, keys: '123456789012345', shown: '12.345.678/9012-34' },
])('shows $shown for the keys $keys', ({ format, keys, shown }) => {
  expect(typed(format, keys)).toBe(shown);
});

it.each([
  { format: dateFormat, pasted: '12051990', shown: '12/05/1990' },
  { format: dateFormat, pasted: '1990-05-12', shown: '12/05/1990' },
  { format: phoneFormat, pasted: '+55 98 91234-5678', shown: '(98) 91234-5678' },
  { format: phoneFormat, pasted: '5598912345678', shown: '(98) 91234-5678' },
  { format: cardNumberFormat, pasted: '1234-5678-1234-5678', shown: '1234 5678 1234 5678' },
  { format: expirationFormat, pasted: '12/2025', shown: '12/25' },
  { format: expirationFormat, pasted: '12255', shown: '12255' },
])('shows $shown for the pasted $pasted', ({ format, pasted, shown }) => {
  expect(format(pasted, '')).toBe(shown);
});

it.each([
  { typed: '(98) 9|1234-567', written: '(98) 9|1234-567' },
  { typed: '(98)| 91234', written: '(98| ) 91234' },
  { typed: '(98) 97|1234-567', written: '(98) 97|123-4567' },
  { typed: '|98', written: '|98' },
  { typed: '12|', written: '12/|' },
  { typed: 'Ana .|Maria', written: 'Ana |Maria' },
])('keeps the caret of $typed where the customer works', ({ typed, written }) => {
  const caret = caretAfter(typed.replace('|', ''), typed.indexOf('|'), written.replace('|', ''));
  expect(caret).toBe(written.indexOf('|'));
});
