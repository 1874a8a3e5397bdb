import { type Fields, settled } from './settled';

interface Store {
  name?: string | null;
  distance?: number | null;
  open?: boolean | null;
  since?: string | null;
  code?: number | string;
  town?: { name?: string | null } | null;
}

const fields: Fields<Store> = {
  texts: ['name'],
  numbers: ['distance'],
  flags: ['open'],
  dates: ['since'],
  textsOrNumbers: ['code'],
  records: { town: { texts: ['name'] } },
};

it.each<{ sent: object; read: Store }>([
  { sent: { name: 5, distance: '2.8' }, read: { name: '5', distance: 2.8 } },
  {
    sent: { name: { odd: 1 }, distance: 'longe', code: [] },
    read: { name: null, distance: null, code: null! },
  },
  { sent: { name: true, distance: ' ' }, read: { name: null, distance: null } },
  ...[
    ['1250.50', 1250.5],
    ['1.250,50', 1250.5],
    ['1.250.000,50', 1_250_000.5],
    ['-0,5', -0.5],
    ['1.250', 1.25],
    ['1,250.50', null],
  ].map(([sent, read]) => ({ sent: { distance: sent }, read: { distance: read as number } })),
  ...[
    ['05/03/2027', '2027-03-05'],
    ['2027-03-05T00:00:00Z', '2027-03-05'],
    ['2027-03-05 00:00:00', '2027-03-05'],
    ['05/03/2027 14:30', '2027-03-05T14:30'],
    ['2027-03-05T00:30:00-03:00', '2027-03-05T00:30:00-03:00'],
    ['31/31/2027', null],
    ['em breve', null],
    [5, null],
  ].map(([sent, read]) => ({ sent: { since: sent }, read: { since: read as string } })),
  ...['0', 0, '', 'false', '0,00'].map((open) => ({ sent: { open }, read: { open: false } })),
  ...['1', 1, 'true', '1.250,00'].map((open) => ({ sent: { open }, read: { open: true } })),
  { sent: { open: {} }, read: { open: null } },
  { sent: { town: 'Centro' }, read: { town: null } },
  { sent: { town: { name: ['odd'], id: 1 } }, read: { town: { name: null, id: 1 } as Store['town'] } },
])('reads $read where the server wrote $sent', ({ sent, read }) => {
  const before = structuredClone(sent);
  expect(settled<Store>(sent, fields)).toEqual(read);
  expect(sent).toEqual(before);
});

it.each<Store>([
  {},
  { name: null, distance: 0, code: '7', town: { name: '' } },
  { name: 'Centro', open: false, code: 7, town: null },
])('hands on %o as it came', (record) => expect(settled(record, fields)).toBe(record));
