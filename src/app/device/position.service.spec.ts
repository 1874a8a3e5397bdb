import { authorizationOf } from './position.service';

it.each([
  { location: 'denied', coarseLocation: 'granted', means: 'AUTHORIZED_WHEN_IN_USE' },
  { location: 'prompt-with-rationale', coarseLocation: 'granted', means: 'AUTHORIZED_WHEN_IN_USE' },
  { location: 'denied', coarseLocation: 'denied', means: 'DENIED_ALWAYS' },
  { location: 'prompt', coarseLocation: undefined, means: 'NOT_REQUESTED' },
] as const)('exact $location with approximate $coarseLocation is $means', ({ means, ...permissions }) => {
  expect(authorizationOf(permissions)).toBe(means);
});
