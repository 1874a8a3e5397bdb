import { HttpFailure } from '../../shell/core/http-failure';
import { passwordRefusal } from './password-refusal';

it.each([
  {
    text: '{"new_password":["Curta"],"current_password":["x"]}',
    current: ['Senha atual inválida'],
    next: [],
  },
  { text: '{"new_password":["Curta","Comum"],"detail":"Não"}', current: [], next: ['Curta', 'Comum', 'Não'] },
  { text: '<h1>Server Error</h1>', current: [], next: [] },
])('$text', ({ text, ...told }) => {
  expect(passwordRefusal(new HttpFailure(400, text))).toEqual(told);
});
