import type { AccountForms, FormName } from './account-forms';

type Typed<Name extends FormName> = ReturnType<AccountForms[Name]['getRawValue']>;

/** What the server is sent when a form is saved. */
export function bodyOf(forms: AccountForms, name: FormName): object {
  switch (name) {
    case 'person':
      return personBody(forms.person.getRawValue());
    case 'representative':
      return representativeBody(forms.representative.getRawValue());
    case 'company':
      return { company: companyRecord(forms.company.getRawValue()) };
  }
}

function personBody(typed: Typed<'person'>): object {
  return {
    ...nameAndConsents(typed),
    // The server ignores these two.
    firstName: typed.firstName,
    lastName: typed.lastName,
    phone: typed.phone,
    birthdate: typed.birthdate,
    policies_accepted: typed.policies_accepted,
  };
}

function representativeBody(typed: Typed<'representative'>): object {
  return {
    ...nameAndConsents(typed),
    phone: typed.cellPhone,
    employment_relationship: idOf(typed.employmentRelationship),
    another_position: typed.anotherEmploymentRelationship,
    company: {},
  };
}

function nameAndConsents(typed: Typed<'person'> | Typed<'representative'>): object {
  return {
    first_name: typed.firstName,
    last_name: typed.lastName,
    terms_accepted: typed.terms_accepted,
    marketing_terms_accepted: typed.marketing_terms_accepted,
    contact_terms_accepted: typed.contact_terms_accepted,
    whatsapp_terms_accepted: typed.whatsapp_terms_accepted,
  };
}

function companyRecord(typed: Typed<'company'>): object {
  return {
    company_name: typed.socialName,
    fantasy_name: typed.fantasyName,
    social_registration: typed.socialNumber,
    core_business: idOf(typed.business),
    phone: typed.phone,
    email: typed.emailCompany,
    state: typed.state.toUpperCase(),
    city: typed.city,
    street: typed.address,
    number: typed.number,
    zipcode: typed.zipcode,
    district: typed.district,
    complement: typed.complement,
  };
}

/** A position or a line of business as its server counts them: by numbers, or by texts such as "c3". */
function idOf(chosen: string): number | string {
  const number = Number(chosen);
  return String(number) === chosen ? number : chosen;
}
