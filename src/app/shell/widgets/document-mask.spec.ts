import { documentMask } from './document-mask';

describe('documentMask', () => {
  it.each([
    ['123', '123'],
    ['1234', '123.4'],
    ['12345678909', '123.456.789-09'],
    ['123456789012', '12.345.678/9012'],
    ['123456789012345', '12.345.678/9012-34'],
  ])('%s is written %s', (digits, text) => {
    expect(documentMask.format(digits)).toBe(text);
  });
});
