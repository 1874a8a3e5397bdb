import { creditCard, type SavedCard, ticketCard, vrCard } from './cards.ts';
import { addressAt, type Address } from './places.ts';
import { bankOfJulia, commissionsOfJulia, noBank } from './partner.ts';
import { noPrizes, prizesOfTereza } from './prize-draw.ts';
import { profileOfCustomer, profileOfSalesperson, type ExternalSaleProfile } from './sales-force.ts';
import { digits, plain } from './text.ts';
import { type Credit, walletOfTereza } from './wallet.ts';

export type User = ReturnType<typeof ordinaryUser>;
export type Company = ReturnType<typeof company>;
export type Person = ReturnType<typeof ordinaryPerson>;

/** Everybody of the demo, each with a story of his own. */
export function demoPeople(): Person[] {
  return [
    // The ordinary customer.
    person(1, 'Marina Teles', '100.200.301-69', {
      addresses: [
        addressAt('65000-102', { id: 11, nickname: 'Casa', number: '250', default: true }),
        addressAt('65000-103', { id: 12, nickname: 'Trabalho', number: '41', complement: 'Sala 3' }),
        addressAt('65000-104', { id: 13, nickname: 'Sítio', number: null }),
      ],
      cards: [creditCard(11, 'Visa', true), vrCard(12), ticketCard(13)],
      favorites: [101, 106, 112],
      deliveryHours: { 102: { delivery_starts_at: '10:00:00', delivery_ends_at: '12:00:00' } },
    }),
    // His phone isn't verified, no address is the default one, and the partner programme refused him.
    person(2, 'Caio Brandão', '100.200.302-40', {
      user: { phone_verified: false, c2c_status: 'Negado' },
      addresses: [addressAt('65000-101', { id: 21, nickname: 'Casa' })],
    }),
    // She has yet to fill in her profile.
    person(3, 'Lia Moura', '100.200.303-20', { user: { is_completed: false } }),
    // A company that pays taxes and has credit.
    person(4, 'Otávio Pinho', '100.200.304-01', {
      user: {
        company: company('90.100.201/0001-53', 'Padaria Pinho Dourado', 'Padaria'),
        positions: 'Sócio',
        will_pay_icms: true,
        id_bxcore: 'C4004',
        c2c_status: 'Aprovado',
      },
      addresses: [addressAt('65000-101', { id: 41, nickname: 'Trabalho', number: '120', default: true })],
    }),
    // Salesperson.
    person(5, 'Renata Queiroz', '100.200.305-92', {
      user: { id_bxcore: 'R500', external_sale_profile: profileOfSalesperson() },
      addresses: [addressAt('65000-101', { id: 51, nickname: 'Casa', default: true })],
    }),
    // A company that the sales force serves, and that also buys for itself.
    person(6, 'Davi Lobato', '100.200.306-73', {
      user: {
        company: company('90.100.202/0001-06', 'Mercado Boa Hora', 'Mercado'),
        positions: 'Proprietário',
        id_bxcore: 'C606',
        external_sale_profile: profileOfCustomer('C606'),
      },
      addresses: [addressAt('65000-101', { id: 61, nickname: 'Trabalho', number: '88', default: true })],
      cards: [creditCard(61, 'Master', true)],
    }),
    // Sells in the partner programme.
    person(7, 'Júlia Sarmento', '100.200.307-54', {
      user: { c2c_seller: true, c2c_status: 'Aprovado', id_bxcore: 'P700' },
      addresses: [addressAt('65000-103', { id: 71, nickname: 'Casa', default: true })],
      buyers: ['10020031211'],
      balance: 184.35,
      bank: bankOfJulia,
      commissions: commissionsOfJulia(),
    }),
    // Has money in her wallet and takes part in the prize draw.
    person(8, 'Tereza Arouche', '100.200.308-35', {
      addresses: [addressAt('65000-101', { id: 81, nickname: 'Casa', default: true })],
      cards: [creditCard(81, 'Visa', true)],
      wallet: walletOfTereza(),
      prizes: prizesOfTereza(),
    }),
    // Has many orders and as many cards as anybody may save.
    person(9, 'Bruno Salgueiro', '100.200.309-16', {
      user: { c2c_status: 'Aguardando aprovação', facematch_progress: { in_progress: true } },
      addresses: [addressAt('65000-102', { id: 91, nickname: 'Casa', default: true })],
      cards: [
        creditCard(91, 'Visa', true),
        creditCard(92, 'Master'),
        creditCard(93, 'Elo'),
        vrCard(94),
        ticketCard(95),
      ],
    }),
  ];
}

interface Differences extends Partial<Omit<Person, 'user'>> {
  /** Differences in the user's record, which the app gets. */
  user?: Partial<User>;
}

/** Somebody with the usual data but for the differences. His name has two words. */
export function person(
  id: number,
  name: string,
  cpf: string,
  { user, ...belongings }: Differences = {},
): Person {
  return { ...ordinaryPerson({ ...ordinaryUser(id, name, cpf), ...user }), ...belongings };
}

/** The document under which somebody buys, in digits: his company's CNPJ or his own CPF. */
export function documentOf({ company, cpf }: User): string {
  return digits(company?.cnpj ?? cpf ?? '');
}

function ordinaryPerson(user: User) {
  return {
    user,
    password: 'vendaro123',
    token: `demo-token-${user.id}`,
    addresses: [] as Address[],
    cards: [] as SavedCard[],
    wallet: [] as Credit[],
    prizes: noPrizes(),
    /** Ids of stores. */
    favorites: [] as number[],
    /** The delivery window that he prefers, by store. */
    deliveryHours: {} as Record<number, { delivery_starts_at: string; delivery_ends_at: string }>,
    businesses: [] as Business[],
    /** Documents of those who bought from him. */
    buyers: [] as string[],
    /** Earned in the partner programme. */
    balance: 0,
    commissions: [] as ReturnType<typeof commissionsOfJulia>,
    bank: noBank,
    pushId: '',
    /** For how many more reads of his profile the comparison of his face goes on. */
    readsDuringFacematch: 2,
  };
}

interface Business {
  id: number;
  fantasy_name: string;
  segment: { name: string };
  rca_user: { rca_code: string } | null;
}

function ordinaryUser(id: number, name: string, cpf: string) {
  const [first_name, last_name] = name.split(' ');
  return {
    id,
    first_name,
    last_name,
    email: `${plain(first_name)}@vendaro.test`,
    cpf: cpf as string | null,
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
    company: null as Company | null,
    is_rca_client: false,
    will_pay_icms: false,
    facematch_progress: undefined as { in_progress: boolean } | undefined,
    /** Kilometres that a delivery pin may be moved. */
    perimeter: 2,
    external_sale_profile: null as ExternalSaleProfile | null,
    c2c_seller: false,
    c2c_status: '' as '' | 'Aguardando aprovação' | 'Aprovado' | 'Negado',
    id_bxcore: null as string | null,
  };
}

function company(cnpj: string, fantasy_name: string, business: string) {
  return {
    cnpj,
    company_name: `${fantasy_name} Ltda`,
    fantasy_name,
    social_registration: '120000000',
    /** Name of the line of business. */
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
