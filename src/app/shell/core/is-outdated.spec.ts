import { isOutdated } from './is-outdated';

it.each([
  { installed: '1.9.9', minimal: '1.10.0', outdated: true },
  { installed: '2.3.10', minimal: '2.3.9', outdated: false },
  { installed: '2.0.0', minimal: '1.99.99', outdated: false },
  { installed: '2.13.5', minimal: '2.13.5', outdated: false },
  { installed: '2.4.0', minimal: '2.3.9', outdated: false },
  { installed: '2.6.9', minimal: ' 2.07. ', outdated: true },
  { installed: '1.4.9', minimal: 'x.5.0', outdated: true },
  { installed: '1.5.9', minimal: '1.5.x', outdated: false },
  { installed: '2.0', minimal: '2.0.1', outdated: false },
  { installed: '2.0.0', minimal: '3.0.0.1', outdated: false },
  { installed: '2.0.0', minimal: 3, outdated: false },
])('$installed with the minimal version $minimal: $outdated', ({ installed, minimal, outdated }) => {
  expect(isOutdated(installed, minimal)).toBe(outdated);
});
