import { customerTexts } from './customer-texts';

it.each([
  {
    customer: {
      type: 'pf',
      pf: { first_name: 'Maria Aparecida', last_name: 'do Nascimentos', cpf: '10020031211' },
    },
    texts: {
      short: 'Maria Aparecida do Nascimen...',
      name: 'Maria Aparecida do Nascimentos',
      document: '100.200.312-11',
    },
  },
  {
    customer: {
      type: 'pj',
      pf: {},
      pj: { name: 'Boa Vista Ltda', trading_name: null, cnpj: '90100203000142' },
    },
    texts: { short: 'Boa Vista Ltda', name: '', document: '90.100.203/0001-42' },
  },
  { customer: null, texts: { short: '', name: '', document: '' } },
] as const)('a card names "$texts.short"', ({ customer, texts }) => {
  expect(customerTexts(customer)).toEqual(texts);
});
