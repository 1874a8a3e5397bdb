import { HttpFailure } from '../shell/core/http-failure';
import { errorLines } from './error-lines';

describe('errorLines', () => {
  it.each([
    [
      400,
      '{"email":["E-mail inválido.","Este e-mail já está em uso."],"cpf":"CPF inválido."}',
      ['E-mail inválido.,Este e-mail já está em uso.', 'CPF inválido.'],
    ],
    [
      500,
      '{"company":{"cnpj":["CNPJ inválido."],"email":["E-mail inválido."]}}',
      ['CNPJ inválido.,E-mail inválido.'],
    ],
    [400, '{"email":null,"phone":[],"cpf":[null,"CPF inválido."]}', ['CPF inválido.']],
    [400, '{"detail":"Aguarde um minuto."}', ['Aguarde um minuto.']],
    [500, '{"detail":"duplicate key value"}', []],
    [400, '"Aguarde um minuto."', ['Aguarde um minuto.']],
    [500, '<h1>Server Error</h1>', []],
    [1, undefined, []],
  ])('%i %s', (status, text, lines) => {
    expect(errorLines(new HttpFailure(status, text))).toEqual(lines);
  });
});
