import { noConnection } from '../../device/http-transport.service';
import { HttpFailure } from './http-failure';
import { isAnswerLost } from './is-answer-lost';

it.each([
  [noConnection, true],
  [504, true],
  [500, false],
  [400, false],
])('with status %i the answer is lost: %s', (status, lost) => {
  expect(isAnswerLost(new HttpFailure(status))).toBe(lost);
});
