import { cellPhoneMask, cpfMask, phoneMask, zipCodeMask } from './company-masks';

describe('formats of the company form', () => {
  it.each([
    ['phone', phoneMask, '983200000', '983200000'],
    ['phone', phoneMask, '9832000000', '(98) 3200-0000'],
    ['phone', phoneMask, '989000000011', '(98) 90000-0001'],
    ['cell phone', cellPhoneMask, '9', '9'],
    ['cell phone', cellPhoneMask, '98', '(98) '],
    ['cell phone', cellPhoneMask, '9890000000', '(98) 90000000'],
    ['cell phone', cellPhoneMask, '98900000001', '(98) 90000-0001'],
    ['postal code', zipCodeMask, '6', '6'],
    ['postal code', zipCodeMask, '65', '65.'],
    ['postal code', zipCodeMask, '65000', '65.000'],
    ['postal code', zipCodeMask, '650001', '65.000-1'],
    ['postal code', zipCodeMask, '650001019', '65.000-101'],
    ['CPF', cpfMask, '12', '12'],
    ['CPF', cpfMask, '123', '123.'],
    ['CPF', cpfMask, '123456789', '123.456.789-'],
    ['CPF', cpfMask, '12345678909', '123.456.789-09'],
  ])('%s %#: %s', (_field, mask, digits, text) => {
    expect(mask.format(digits)).toBe(text);
  });
});
