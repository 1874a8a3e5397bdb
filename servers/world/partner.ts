import { day } from './dates.ts';

/** Somebody who has named no bank account yet. The text "None" is what the servers really send. */
export const noBank = {
  bank: 'None',
  bank_display: 'None',
  bank_account_type: 'CC',
  bank_agency: '',
  bank_account: null as string | null,
  bank_variation: '',
};

export const bankOfJulia: typeof noBank = {
  bank: '902',
  bank_display: '902 Banco Maré Alta',
  bank_account_type: 'CC',
  bank_agency: '0012',
  bank_account: '34567-8',
  bank_variation: '',
};

export const banks = ['901 Banco Boi Novo', '902 Banco Maré Alta', '903 Caixa Babaçu'];

/** What Júlia has earned, newest first. The app shows the dates as they are sent. */
export function commissionsOfJulia() {
  const customers = [
    'Sônia Vale',
    'Marina Teles',
    'Sônia Vale',
    'Bruno Salgueiro',
    'Tereza Arouche',
    'Sônia Vale',
  ];
  return [12.45, '8.90', 31.2, 6.75, 15, 22.1].map((commission, index) => ({
    value: commission,
    date: inBrazilianOrder(day(-3 - index * 9)),
    orders: [{ order_number: `7000${index + 1}`, customer: customers[index], commission }],
  }));
}

/** "2026-05-31" becomes "31/05/2026". */
function inBrazilianOrder(date: string): string {
  return date.split('-').reverse().join('/');
}
