import { errorLines } from './error-lines';

describe('errorLines', () => {
  it.each([
    [
      '{"email":["E-mail inválido.","Este e-mail já está em uso."],"cpf":"CPF inválido."}',
      ['E-mail inválido.,Este e-mail já está em uso.', 'CPF inválido.'],
    ],
    [
      '{"company":{"cnpj":["CNPJ inválido."],"email":["E-mail inválido."]}}',
      ['CNPJ inválido.,E-mail inválido.'],
    ],
    ['"Aguarde um minuto."', ['Aguarde um minuto.']],
    ['<h1>Server Error</h1>', []],
    [undefined, []],
  ])('%s', (err, lines) => {
    expect(errorLines(err)).toEqual(lines);
  });
});
