import { type CompanyRegistration, type PersonRegistration, registrationBody } from './registration-body';

const person = (city: string) => ({ firstName: 'Ana', phone: '(98) 90000-0001', city }) as PersonRegistration;

describe('registrationBody', () => {
  it.each([
    ['São Luís - MA', 'São Luís', 'MA'],
    ['Pindaré - Mirim - MA', 'Pindaré - Mirim', 'MA'],
  ])('takes the state from the end of "%s"', (text, city, state) => {
    expect(registrationBody('pf', person(text))).toMatchObject({ first_name: 'Ana', city, state });
  });

  it('refuses a city without its state', () => {
    expect(() => registrationBody('pf', person('São Luís'))).toThrow();
  });

  it("keeps a company's phone and e-mail apart from those of its contact", () => {
    const values = {
      cellPhone: '(98) 90000-0001',
      email: 'ana@exemplo.com',
      phone: '(98) 3200-0000',
      emailCompany: 'padaria@exemplo.com',
      state: 'ma',
    } as CompanyRegistration;
    expect(registrationBody('pj', values)).toMatchObject({
      phone: '(98) 90000-0001',
      email: 'ana@exemplo.com',
      company: { phone: '(98) 3200-0000', email: 'padaria@exemplo.com', state: 'MA' },
    });
  });
});
