import { unansweredText } from '../../shell/core/failure-text';
import { HttpFailure } from '../../shell/core/http-failure';
import { registrationFailureText } from './registration-failure-text';

const general = 'Erro ao cadastrar o estabelecimento';

it.each([
  [422, '{"rca_user":"Código inválido."}', 'Código inválido.'],
  [404, '{"rca_user":["Não existe.","Confira."]}', 'Não existe. Confira.'],
  [422, '{"rca_user":{"code":1}}', general],
  [400, '{"rca_user":"Código inválido."}', general],
  [500, '{"rca_user":"Código inválido."}', general],
  [502, '<html>', unansweredText],
])('%i with %s says "%s"', (status, answer, text) => {
  expect(registrationFailureText(new HttpFailure(status, answer))).toBe(text);
});
