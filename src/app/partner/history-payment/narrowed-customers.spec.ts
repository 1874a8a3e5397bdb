/*
 * Checks by their ids, in order, which customers a search text or a set of flags leaves.
 */
import type { SellerCustomer } from '../../account/user.model';
import { narrowedCustomers, type Narrowing } from './narrowed-customers';

/**
 * The cast allows partial customers with flags in several forms: a boolean, a number, a text, and
 * no `history_finance` at all. "44" finds the last by its numeric id, "301,302" the first by its
 * joined list.
 */
const customers = [
  { id: 1, name: 'Bar do Tião', distributions_center: [301, 302], history_finance: { has_limit: true } },
  { id: 2, name: 'Barraca', will_pay_icms: false, history_finance: { has_bloked: 1, past_due_amount: 0 } },
  { id: 3, name: 'Quitanda', fantasy_name: null, history_finance: { past_due_amount: '640.50' } },
  { id: 44, name: 'Sem ficha' },
] as unknown as SellerCustomer[];

it.each<[Narrowing, number[]]>([
  [{ text: 'BAR' }, [1, 2]],
  [{ text: 'bar ' }, [1, 2]],
  [{ text: 'tiao' }, [1]],
  [{ text: '  ' }, [1, 2, 3, 44]],
  [{ text: '44' }, [44]],
  [{ text: '301,302' }, [1]],
  [{ text: 'false' }, []],
  [{ text: 'null' }, []],
  [{ text: 'object' }, []],
  [{ flags: [] }, [1, 2, 3, 44]],
  [{ flags: ['past_due_amount'] }, [3]],
  [{ flags: ['has_limit', 'has_bloked'] }, [1, 2]],
])('%j leaves %j', (narrowing, ids) => {
  expect(narrowedCustomers(customers, narrowing).map(({ id }) => id)).toEqual(ids);
});
