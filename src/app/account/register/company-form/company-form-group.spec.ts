/*
 * Checks which labels `missingFields` returns for the first two steps, and in which order. Each
 * test starts from a fresh form that holds only a CNPJ.
 */
import { companyFormGroup, missingFields } from './company-form-group';

describe('missingFields', () => {
  const form = () => {
    const company = companyFormGroup();
    company.controls.cnpj.setValue('90.100.207/0001-20');
    return company;
  };

  it('names what the first step lacks, the phone before the e-mail', () => {
    const company = form();
    // The phone has 9 characters where 14 are the least, the e-mail contains a blank, and
    // `socialNumber` was left empty.
    company.patchValue({
      socialName: 'Café da Ladeira Ltda',
      business: '1',
      phone: '983200020',
      zipcode: '65.000-101',
      address: 'Rua das Mangueiras',
      district: 'Centro',
      city: 'São Luís',
      state: 'MA',
      emailCompany: 'cafe @exemplo.com',
    });
    expect(missingFields(company, 1)).toEqual([
      'Telefone',
      'E-mail',
      'Inscrição Estadual ou marque a opção Isento de Inscrição Estadual',
    ]);

    // A disabled control is never invalid, so the state registration drops out of the list while
    // still empty.
    company.controls.socialNumber.disable();
    company.patchValue({ phone: '(98) 3200-0207', emailCompany: 'cafe@exemplo.com' });
    expect(missingFields(company, 1)).toEqual([]);
  });

  it('wants a whole mobile number and, for another position, its name', () => {
    const company = form();
    // "(98) 90000000" has 13 characters instead of 15.
    company.patchValue({
      firstName: 'José',
      lastName: 'Araújo',
      cellPhone: '(98) 90000000',
      cpf: '100.200.310-50',
      employmentRelationship: '4',
    });
    expect(missingFields(company, 2)).toEqual(['Celular']);
    // Enabled by hand, since the form group alone doesn't react to the chosen position.
    company.controls.anotherEmploymentRelationship.enable();
    expect(missingFields(company, 2)).toEqual(['Celular', 'Outro cargo']);
  });
});
