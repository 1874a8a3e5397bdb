interface Consents {
  terms_accepted: boolean;
  whatsapp_terms_accepted: boolean;
  marketing_terms_accepted: boolean;
  contact_terms_accepted: boolean;
}

interface Registration extends Consents {
  firstName: string;
  lastName: string;
  cpf: string;
  email: string;
  password: string;
  /** 2 on iOS, 4 elsewhere. */
  platformCurrent: 2 | 4;
}

export interface PersonRegistration extends Registration {
  phone: string;
  birthdate: string;
  /** Name and state as the city picker writes them: "São Luís - MA". */
  city: string;
}

/** What a company's contact fills in. The inherited fields, such as `cpf` and `email`, are his own. */
export interface CompanyRegistration extends Registration {
  cellPhone: string;
  employmentRelationship: string;
  anotherEmploymentRelationship: string;
  cnpj: string;
  socialName: string;
  fantasyName: string;
  socialNumber: string;
  phone: string;
  emailCompany: string;
  mainActivity?: string;
  business: string;
  address: string;
  number: string;
  complement: string;
  zipcode: string;
  district: string;
  state: string;
  city: string;
}

export type RegistrationOf =
  [kind: 'pf', values: PersonRegistration] | [kind: 'pj', values: CompanyRegistration];

/** A registration in the server's words. */
export function registrationBody(...registration: RegistrationOf): object {
  const [kind, values] = registration;
  return kind === 'pj' ? companyBody(values) : personBody(values);
}

function personBody(values: PersonRegistration): object {
  // The name of a city may hold " - " itself.
  const end = values.city.lastIndexOf(' - ');
  if (end < 0) throw new Error('A city comes with its state');
  return {
    ...commonFields(values),
    phone: values.phone,
    birthdate: values.birthdate,
    city: values.city.slice(0, end).trim(),
    state: values.city.slice(end + 3).trim(),
  };
}

function companyBody(values: CompanyRegistration): object {
  return {
    ...commonFields(values),
    phone: values.cellPhone,
    employment_relationship: values.employmentRelationship,
    another_position: values.anotherEmploymentRelationship,
    company: {
      cnpj: values.cnpj,
      company_name: values.socialName,
      fantasy_name: values.fantasyName,
      social_registration: values.socialNumber,
      phone: values.phone,
      email: values.emailCompany,
      main_activity: values.mainActivity,
      core_business: values.business,
      street: values.address,
      number: values.number,
      complement: values.complement,
      zipcode: values.zipcode,
      district: values.district,
      state: values.state.toUpperCase(),
      city: values.city,
    },
  };
}

function commonFields(values: Registration): object {
  return {
    first_name: values.firstName,
    last_name: values.lastName,
    cpf: values.cpf,
    email: values.email,
    password: values.password,
    terms_accepted: values.terms_accepted,
    whatsapp_terms_accepted: values.whatsapp_terms_accepted,
    marketing_terms_accepted: values.marketing_terms_accepted,
    contact_terms_accepted: values.contact_terms_accepted,
    registration_platform: values.platformCurrent,
  };
}
