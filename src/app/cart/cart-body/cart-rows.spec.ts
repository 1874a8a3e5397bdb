import type { CartItem } from '../cart.model';
import { groupedRows } from './cart-rows';

it('groups by brand, then by offer, in the order of the first lines', () => {
  const combo = { id: 7, name: 'Combo', image: 'combo.svg', campaign_type: 'COMBO_FAMILY' };
  const list = { id: 8, name: 'Lista', image: null, campaign_type: 'SALES_FORCE_SUGESTION_LIST' };
  const lines = [
    ['Alfa', combo],
    ['Beta'],
    ['alfa'],
    ['Beta', list],
    ['Alfa', { ...list, id: null }],
    [null],
  ].map(([brand, campaign], index) => ({ id: index + 1, product: { brand }, campaign }) as CartItem);
  const rows = groupedRows(lines);
  expect(rows.map(({ line, brand, campaign }) => line?.id ?? brand ?? campaign?.name).join(' ')).toBe(
    'BETA 2 ALFA 3 5 OUTROS 6 Combo ALFA 1 BETA 4',
  );
  expect(new Set(rows.map(({ key }) => key)).size).toBe(rows.length);
});
