import { DocumentCheckDigits, documentKind } from './document-check-digits';

describe('documents', () => {
  it.each([
    ['123.456.789-09', 'CPF'],
    ['12345678909', 'CPF'],
    ['123.456.789-08', undefined],
    ['111.111.111-11', undefined],
    ['1234567890', undefined],
    ['11.222.333/0001-81', 'CNPJ'],
    ['11222333000181', 'CNPJ'],
    ['11.222.333/0001-80', undefined],
    ['11.222.333/0001-71', undefined],
    ['11111111111111', undefined],
    ['12345678909@exemplo.com', undefined],
    ['', undefined],
    [null, undefined],
  ])('%s is a %s', (text, kind) => {
    expect(documentKind(text)).toBe(kind);
  });

  it('leaves an empty CPF to the required rule, and refuses an empty CNPJ', () => {
    expect(DocumentCheckDigits.ValidarCPF('')).toBe(true);
    expect(DocumentCheckDigits.ValidarCNPJ('')).toBe(false);
  });
});
