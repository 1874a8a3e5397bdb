import { signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { merge } from 'rxjs';
import type { User } from '../../account/user.model';
import { flag, text } from '../../shell/form/controls';
import { digitsOf, type FieldFormat } from '../../shell/form/field-format';
import type { FieldOption } from '../../shell/form/field/field.component';

const { required, requiredTrue, email, minLength, maxLength } = Validators;

export type FormName = 'person' | 'representative' | 'company';

export interface ChoiceLists {
  states: FieldOption[];
  businesses: FieldOption[];
  positions: FieldOption[];
}

/** "12/05/1990", each slash with the digit that follows it. */
export const birthdateFormat: FieldFormat = (typed) =>
  digitsOf(typed)
    .slice(0, 8)
    .replace(/^(\d\d)(\d)/, '$1/$2')
    .replace(/^(.{5})(\d)/, '$1/$2');

/** What an account's owner can change. What he has typed and not saved is never written over. */
export class AccountForms {
  readonly person = new FormGroup({
    cpf: text(),
    email: text(),
    firstName: text(required),
    lastName: text(required),
    phone: text(required, minLength(15)),
    birthdate: text(required, maxLength(10)),
    policies_accepted: flag(requiredTrue),
    ...consents(),
  });

  readonly representative = new FormGroup({
    cpf: text(),
    email: text(),
    firstName: text(required),
    lastName: text(required),
    cellPhone: text(),
    employmentRelationship: text(required),
    anotherEmploymentRelationship: text(),
    ...consents(),
  });

  readonly company = new FormGroup({
    cnpj: text(),
    fantasyName: text(),
    socialName: text(required),
    socialNumber: text(),
    exempt: flag(),
    business: text(required),
    zipcode: text(required),
    emailCompany: text(required, email),
    phone: text(required),
    address: text(required),
    number: text(),
    district: text(required),
    complement: text(),
    state: text(required),
    city: text(required),
  });

  /** Of any value or verdict. */
  readonly changes$ = merge(this.person.events, this.representative.events, this.company.events);
  readonly socialNumberLocked = signal(false);
  readonly asksAnotherPosition = signal(false);

  /** Id of the position "Outro". */
  private otherPosition?: unknown;

  constructor() {
    const { employmentRelationship, anotherEmploymentRelationship } = this.representative.controls;
    employmentRelationship.valueChanges.subscribe((id) => {
      this.asksAnotherPosition.set(id === this.otherPosition);
      if (id !== this.otherPosition) anotherEmploymentRelationship.reset();
    });
    const { exempt, socialNumber } = this.company.controls;
    exempt.valueChanges.subscribe(() => {
      socialNumber.setValue('');
      socialNumber.markAsDirty();
      this.socialNumberLocked.update((locked) => !locked);
    });
  }

  fill(user: User): void {
    const { cpf, email, phone, birthdate, company, policies_accepted, terms_accepted } = user;
    const { marketing_terms_accepted, contact_terms_accepted, whatsapp_terms_accepted } = user;
    const both = {
      cpf,
      email,
      firstName: user.first_name,
      lastName: user.last_name,
      terms_accepted,
      marketing_terms_accepted,
      contact_terms_accepted,
      whatsapp_terms_accepted,
    };
    lay(this.person, { ...both, phone, birthdate, policies_accepted });
    if (!company) return;
    lay(this.representative, { ...both, cellPhone: phone });
    lay(this.company, {
      cnpj: company.cnpj,
      fantasyName: company.fantasy_name,
      socialName: company.company_name,
      socialNumber: company.social_registration,
      zipcode: company.zipcode,
      emailCompany: company.email,
      phone: company.phone,
      address: company.street,
      number: company.number,
      district: company.district,
      complement: company.complement,
      city: company.city,
    });
    const { socialNumber, exempt } = this.company.controls;
    if (socialNumber.pristine && (socialNumber.value || !exempt.value)) {
      this.socialNumberLocked.set(!!socialNumber.value);
    }
  }

  /** The profile knows its choices by name; only what a list offers can be chosen. */
  choose({ company, positions: position }: User, { states, businesses, positions }: ChoiceLists): void {
    const named = (list: FieldOption[], wanted?: string) =>
      list.filter(({ name }) => name === wanted).at(-1)?.value;
    lay(this.company, {
      state: states.find(({ value }) => value === company?.state)?.value,
      business: named(businesses, company?.business),
    });
    this.otherPosition = named(positions, 'Outro');
    const { employmentRelationship, anotherEmploymentRelationship } = this.representative.controls;
    if (position === '' || employmentRelationship.dirty || anotherEmploymentRelationship.dirty) return;
    const listed = named(positions, position);
    lay(this.representative, {
      employmentRelationship: listed ?? this.otherPosition,
      anotherEmploymentRelationship: listed || !this.otherPosition ? '' : position,
    });
  }

  /** The forms that hold a phone number which the server doesn't have yet. */
  withUnsavedPhone({ phone, company }: User): FormName[] {
    const phones = [
      ['person', this.person.controls.phone, phone],
      ['representative', this.representative.controls.cellPhone, phone],
      ['company', this.company.controls.phone, company?.phone],
    ] as const;
    return phones.filter(([, field, saved]) => field.dirty && field.value !== saved).map(([name]) => name);
  }

  /** Hands a form's body to `send`. Once that has succeeded, the sent fields follow the profile again. */
  async save(name: FormName, send: (body: object) => Promise<unknown>): Promise<void> {
    const fields = Object.values<FormControl<unknown>>(this[name].controls);
    const sent = fields.map(({ value }) => value);
    await send(this.bodyOf(name));
    for (const [index, field] of fields.entries()) if (field.value === sent[index]) field.markAsPristine();
  }

  private bodyOf(name: FormName): object {
    if (name === 'company') return { company: this.companyBody() };
    const typed = this[name].getRawValue();
    const both = {
      first_name: typed.firstName,
      last_name: typed.lastName,
      terms_accepted: typed.terms_accepted,
      marketing_terms_accepted: typed.marketing_terms_accepted,
      contact_terms_accepted: typed.contact_terms_accepted,
      whatsapp_terms_accepted: typed.whatsapp_terms_accepted,
    };
    if ('birthdate' in typed) {
      const { firstName, lastName, phone, birthdate, policies_accepted } = typed;
      return { ...both, firstName, lastName, phone, birthdate, policies_accepted };
    }
    return {
      ...both,
      phone: typed.cellPhone,
      employment_relationship: Number(typed.employmentRelationship),
      another_position: typed.anotherEmploymentRelationship,
      company: {},
    };
  }

  private companyBody(): object {
    const typed = this.company.getRawValue();
    return {
      company_name: typed.socialName,
      fantasy_name: typed.fantasyName,
      social_registration: typed.socialNumber,
      core_business: Number(typed.business),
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
}

/** Fills the fields that the customer hasn't changed; what the profile lacks leaves its field empty. */
function lay<Name extends string>(
  { controls }: { controls: Record<Name, FormControl> },
  values: Partial<Record<NoInfer<Name>, unknown>>,
): void {
  for (const name of Object.keys(values) as Name[]) {
    const field: FormControl = controls[name];
    if (field.pristine) field.setValue(values[name] ?? field.defaultValue);
  }
}

/** The last three aren't shown, and go back as the profile gave them. */
function consents() {
  return {
    terms_accepted: flag(requiredTrue),
    marketing_terms_accepted: flag(),
    contact_terms_accepted: flag(),
    whatsapp_terms_accepted: flag(),
  };
}
