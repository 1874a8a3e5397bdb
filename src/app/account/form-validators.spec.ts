import { FormControl, type ValidatorFn } from '@angular/forms';
import { FormValidators, loginIdentifierValidator } from './form-validators';

describe('form validators', () => {
  const { ValidarCpf, ValidarCnpj, ValidDocument, noWhitespaceValidator, cannotContainSpace } =
    FormValidators;
  const identifier = loginIdentifierValidator();

  it.each<[string, ValidatorFn, string | null, string | null]>([
    ['CPF', ValidarCpf, '123.456.789-08', 'cpfInvalido'],
    ['CPF', ValidarCpf, '', null],
    ['CNPJ', ValidarCnpj, '11.222.333/0001-81', null],
    ['CNPJ', ValidarCnpj, null, 'cnpjInvalido'],
    ['document', ValidDocument, '123.456.789-09', null],
    ['document', ValidDocument, '11.222.333/0001-81', null],
    ['document', ValidDocument, '11222333000181', 'cpfInvalido'],
    ['document', ValidDocument, '11.222.333/0001-80', 'cnpjInvalido'],
    ['document', ValidDocument, null, 'cpfInvalido'],
    ['text', noWhitespaceValidator, ' \t\n', 'whitespace'],
    ['text', noWhitespaceValidator, ' a ', null],
    ['text without blanks', cannotContainSpace, 'ana@exemplo.com ', 'cannotContainSpace'],
    ['text without blanks', cannotContainSpace, 'ana\t', null],
    ['text without blanks', cannotContainSpace, null, null],
    ['identifier', identifier, 'Marina.Souza+1@Exemplo.com.br', null],
    ['identifier', identifier, 'iris@loja.digital', null],
    ['identifier', identifier, 'marina.souza@exemplo', 'loginIdentifierInvalido'],
    ['identifier', identifier, ' marina@exemplo.com', 'loginIdentifierInvalido'],
    ['identifier', identifier, '12345678909', null],
    ['identifier', identifier, '11.222.333/0001-81', null],
    ['identifier', identifier, '123.456.789-00', 'loginIdentifierInvalido'],
    ['identifier', identifier, '', 'loginIdentifierInvalido'],
  ])('%s (%#): "%s"', (_name, rule, value, error) => {
    expect(rule(new FormControl(value))).toEqual(error && { [error]: true });
  });
});
