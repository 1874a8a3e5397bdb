import { signal } from '@angular/core';
import { FormControl, FormGroup, PristineChangeEvent, Validators } from '@angular/forms';
import { merge } from 'rxjs';
import { FormValidators } from '../../account/form-validators';
import type { User } from '../../account/user.model';
import { sameValues } from '../../shell/core/same-values';
import { flag, text } from '../../shell/form/controls';
import { digitsOf, type FieldFormat } from '../../shell/form/field-format';
import type { FieldOption } from '../../shell/form/field/field.component';
import { bodyOf } from './account-bodies';

const { required, requiredTrue, minLength, maxLength } = Validators;

export type FormName = 'person' | 'representative' | 'company';

export interface ChoiceLists {
  states: FieldOption[];
  businesses: FieldOption[];
  positions: FieldOption[];
}

/** For a date such as "12/05/1990". A slash appears together with the digit that follows it. */
export const birthdateFormat: FieldFormat = (typed) =>
  digitsOf(typed)
    .slice(0, 8)
    .replace(/^(\d\d)(\d)/, '$1/$2')
    .replace(/^(.{5})(\d)/, '$1/$2');

/** The forms of the personal data page. Filling them never replaces what the customer has typed and not saved. */
export class AccountForms {
  readonly person = new FormGroup({
    cpf: text(),
    email: text(),
    firstName: text(required),
    lastName: text(required),
    phone: text(required, minLength(15)),
    birthdate: text(required, minLength(10), maxLength(10)),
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
    emailCompany: text(required, FormValidators.email),
    phone: text(required),
    address: text(required),
    number: text(),
    district: text(required),
    complement: text(),
    state: text(required),
    city: text(required),
  });

  /** Emits when the value or the validity of any field changes. */
  readonly changes$ = merge(this.person.events, this.representative.events, this.company.events);
  readonly socialNumberLocked = signal(false);
  readonly asksAnotherPosition = signal(false);

  /** As `fillChoices` got them last. */
  private lists: ChoiceLists = { states: [], businesses: [], positions: [] };
  /** Id of the position "Outro", for which the customer types his position himself. */
  private otherPosition?: unknown;

  constructor() {
    const { employmentRelationship } = this.representative.controls;
    employmentRelationship.valueChanges.subscribe((position) => this.followPosition(position));
    const { exempt } = this.company.controls;
    exempt.valueChanges.subscribe(() => this.followExemption());
    // What a customer's record lacks holds his changes back: it is marked as soon as there are any.
    for (const form of [this.person, this.representative, this.company]) {
      form.events.subscribe((event) => {
        if (event instanceof PristineChangeEvent && !event.pristine) form.markAllAsTouched();
      });
    }
  }

  fill(user: User): void {
    const personal = {
      cpf: user.cpf,
      email: user.email,
      firstName: user.first_name,
      lastName: user.last_name,
      terms_accepted: user.terms_accepted,
      marketing_terms_accepted: user.marketing_terms_accepted,
      contact_terms_accepted: user.contact_terms_accepted,
      whatsapp_terms_accepted: user.whatsapp_terms_accepted,
    };
    fillUnchanged(this.person, {
      ...personal,
      phone: user.phone,
      birthdate: user.birthdate,
      policies_accepted: user.policies_accepted,
    });
    const { company } = user;
    if (!company) return;
    fillUnchanged(this.representative, { ...personal, cellPhone: user.phone });
    fillUnchanged(this.company, {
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
    this.lockRegisteredNumber();
  }

  /** Fills the fields with a list to choose from, once their lists are read. What no list offers stays empty. */
  fillChoices({ company, positions: position }: User, lists: ChoiceLists): void {
    this.lists = lists;
    fillUnchanged(this.company, {
      state: lists.states.find(({ value }) => value === company?.state)?.value,
      business: valueNamed(company?.business, lists.businesses),
    });
    this.otherPosition = valueNamed('Outro', lists.positions);
    if (position !== '') this.fillPosition(position, valueNamed(position, lists.positions));
  }

  /** The forms that hold a phone number which the server doesn't have yet. */
  withUnsavedPhone({ phone, company }: User): FormName[] {
    const names: FormName[] = [];
    if (isUnsaved(this.person.controls.phone, phone)) names.push('person');
    if (isUnsaved(this.representative.controls.cellPhone, phone)) names.push('representative');
    if (isUnsaved(this.company.controls.phone, company?.phone)) names.push('company');
    return names;
  }

  /** Hands a form's body to `send`. After that, what was sent counts as saved, and what was typed meanwhile doesn't. */
  async save(name: FormName, send: (body: object) => Promise<unknown>): Promise<void> {
    const fields = Object.values<FormControl<unknown>>(this[name].controls);
    const sentValues = new Map(fields.map((field) => [field, field.value]));
    await send(bodyOf(this, name));
    for (const [field, sentValue] of sentValues) {
      if (field.value === sentValue) field.markAsPristine();
    }
  }

  /** Whether the server's profile says all that was sent for a form: filled from it, the form would send the same. */
  isHeld(name: FormName, body: object, profile: User): boolean {
    const filled = new AccountForms();
    filled.fill(profile);
    filled.fillChoices(profile, this.lists);
    return sameValues(bodyOf(filled, name), body);
  }

  private followPosition(position: string): void {
    const isOther = position === this.otherPosition;
    this.asksAnotherPosition.set(isOther);
    if (!isOther) this.representative.controls.anotherEmploymentRelationship.reset();
  }

  private followExemption(): void {
    const { socialNumber } = this.company.controls;
    socialNumber.setValue('');
    socialNumber.markAsDirty();
    this.socialNumberLocked.update((locked) => !locked);
  }

  private lockRegisteredNumber(): void {
    const { socialNumber, exempt } = this.company.controls;
    if (socialNumber.dirty) return;
    if (socialNumber.value) this.socialNumberLocked.set(true);
    // An exempt company keeps the lock that its tick has set.
    else if (!exempt.value) this.socialNumberLocked.set(false);
  }

  /** A position that isn't listed is shown as "Outro", with its name in the field beside it. */
  private fillPosition(position: string, listed: unknown): void {
    const { employmentRelationship, anotherEmploymentRelationship } = this.representative.controls;
    if (employmentRelationship.dirty || anotherEmploymentRelationship.dirty) return;
    const isOther = !listed && this.otherPosition;
    fillUnchanged(this.representative, {
      employmentRelationship: listed ?? this.otherPosition,
      anotherEmploymentRelationship: isOther ? position : '',
    });
  }
}

/** Fills the fields that the customer hasn't changed. A missing value empties its field. */
function fillUnchanged<Name extends string>(
  { controls }: { controls: Record<Name, FormControl> },
  values: Partial<Record<NoInfer<Name>, unknown>>,
): void {
  for (const name of Object.keys(values) as Name[]) {
    const field: FormControl = controls[name];
    if (field.pristine) field.setValue(values[name] ?? field.defaultValue);
  }
}

function isUnsaved(field: FormControl<string>, saved: string | undefined): boolean {
  return field.dirty && field.value !== saved;
}

/** The profile knows a choice by its name, and the forms by its value. Of two with one name the last counts. */
function valueNamed(wanted: string | undefined, list: FieldOption[]): unknown {
  return list.findLast(({ name }) => name === wanted)?.value;
}

/** No form shows the last three: they are sent back as the profile gave them. */
function consents() {
  return {
    terms_accepted: flag(requiredTrue),
    marketing_terms_accepted: flag(),
    contact_terms_accepted: flag(),
    whatsapp_terms_accepted: flag(),
  };
}
