import type { Address, Company, User } from './records.ts';

export interface Person {
  user: User;
  password: string;
  token: string;
  addresses: Address[];
}

/** Everybody of the demo, each with a story of his own. */
export function demoPeople(): Person[] {
  return [
    // The ordinary customer.
    person(1, 'Marina Teles', '100.200.301-69'),
    person(2, 'Caio Brandão', '100.200.302-40', { phone_verified: false, c2c_status: 'Negado' }),
    person(3, 'Lia Moura', '100.200.303-20', { is_completed: false }),
    person(4, 'Otávio Pinho', '100.200.304-01', {
      company: company('90.100.201/0001-53', 'Padaria Pinho Dourado', 'Padaria'),
      positions: 'Sócio',
      will_pay_icms: true,
      id_bxcore: 'C4004',
      c2c_status: 'Aprovado',
    }),
    // Salesperson.
    person(5, 'Renata Queiroz', '100.200.305-92', { id_bxcore: 'R500' }),
    // Customer of the sales force.
    person(6, 'Davi Lobato', '100.200.306-73', {
      company: company('90.100.202/0001-06', 'Mercado Boa Hora', 'Mercado'),
      positions: 'Proprietário',
      id_bxcore: 'C606',
    }),
    // Sells in the partner programme.
    person(7, 'Júlia Sarmento', '100.200.307-54', {
      c2c_seller: true,
      c2c_status: 'Aprovado',
      id_bxcore: 'P700',
    }),
    // Wallet and prize draw.
    person(8, 'Tereza Arouche', '100.200.308-35'),
    // Many orders.
    person(9, 'Bruno Salgueiro', '100.200.309-16', {
      c2c_status: 'Aguardando aprovação',
      facematch_progress: { in_progress: true },
    }),
  ];
}

export function person(id: number, name: string, cpf: string, differs: Partial<User> = {}): Person {
  const [first_name, last_name] = name.split(' ');
  return {
    user: {
      id,
      first_name,
      last_name,
      email: `${plain(first_name)}@vendaro.test`,
      cpf,
      phone: `(98) 90000-${String(id).padStart(4, '0')}`,
      phone_verified: true,
      birthdate: `${String(id).padStart(2, '0')}/04/1990`,
      is_completed: true,
      terms_accepted: true,
      policies_accepted: true,
      marketing_terms_accepted: true,
      contact_terms_accepted: true,
      whatsapp_terms_accepted: true,
      positions: '',
      company: null,
      is_rca_client: false,
      will_pay_icms: false,
      perimeter: 2,
      external_sale_profile: null,
      c2c_seller: false,
      c2c_status: '',
      id_bxcore: null,
      ...differs,
    },
    password: 'vendaro123',
    token: `demo-token-${id}`,
    addresses: [],
  };
}

function company(cnpj: string, fantasy_name: string, business: string): Company {
  return {
    cnpj,
    company_name: `${fantasy_name} Ltda`,
    fantasy_name,
    social_registration: '120000000',
    business,
    phone: '(98) 3200-0000',
    email: `contato@${plain(fantasy_name).replaceAll(' ', '')}.test`,
    state: 'MA',
    city: 'São Luís',
    street: 'Rua das Mangueiras',
    number: '120',
    zipcode: '65000-101',
    district: 'Centro',
    complement: '',
  };
}

/** Lower case without accents, as people and searches are compared. */
export function plain(text: string): string {
  return text
    .normalize('NFD')
    .replace(/\p{Mark}/gu, '')
    .toLowerCase();
}
