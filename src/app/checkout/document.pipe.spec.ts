import { CnpjPipe, CpfPipe } from './document.pipe';

it.each([
  [new CpfPipe(), '100.200.301-69', '100.200.301-69'],
  [new CpfPipe(), '100.200.301', '100200301'],
  [new CpfPipe(), null, ''],
  [new CnpjPipe(), '90-100-201/000153', '90.100.201/0001-53'],
])('document %#: %o writes %s', (pipe, value, written) => {
  expect(pipe.transform(value)).toBe(written);
});
