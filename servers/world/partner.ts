import { day } from './dates.ts';

/** The servers really send "None" in these two. */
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

/** What the partner earned, newest first; the dates are shown as they are sent. */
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
    date: day(-3 - index * 9)
      .split('-')
      .reverse()
      .join('/'),
    orders: [{ order_number: `7000${index + 1}`, customer: customers[index], commission }],
  }));
}
