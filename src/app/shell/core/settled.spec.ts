import { type Fields, settled } from './settled';

interface Store {
  name?: string | null;
  distance?: number | null;
  open?: boolean | null;
  code?: number | string;
  town?: { name?: string | null } | null;
}

const fields: Fields<Store> = {
  texts: ['name'],
  numbers: ['distance'],
  flags: ['open'],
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
  ...['0', 0, '', 'false'].map((open) => ({ sent: { open }, read: { open: false } })),
  ...['1', 1, 'true'].map((open) => ({ sent: { open }, read: { open: true } })),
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
