/*
 * Builds the one form that all registration steps of a company share and tells which fields of a
 * step are still in the way. The controls carry their own validators, while the two `repeats`
 * checks belong to the group because they compare a pair of fields. The table of steps ties
 * control names to labels, and `missingFields` reads the form through it.
 */
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { flag, text } from '../../../shell/form/controls';
import { repeats } from '../../../shell/form/repeats';
import { FormValidators } from '../../form-validators';

/**
 * Derived from the factory, so the compiler rejects a name in the table of steps that isn't a
 * control.
 */
type CompanyFormGroup = ReturnType<typeof companyFormGroup>;

/**
 * Taken off their class, these functions are called without `this` and must not rely on it.
 */
const { ValidarCnpj, ValidarCpf, cannotContainSpace, email } = FormValidators;
const { required, requiredTrue, minLength, maxLength } = Validators;

/** A field that doesn't apply is disabled, such as the state registration of an exempt company. */
export function companyFormGroup() {
  // The lengths count the marks: "90.100.207/0001-20" has 18 characters, "100.200.310-50" has 14
  // and "(98) 90000-0001" has 15. The company's phone may have 14 or 15, which admits landlines
  // too.
  return new FormGroup(
    {
      cnpj: text(required, minLength(18), ValidarCnpj),
      fantasyName: text(),
      socialName: text(required),
      emailCompany: text(required, email, cannotContainSpace),
      socialNumber: text(required),
      exempt: flag(),
      business: text(required),
      phone: text(required, minLength(14), maxLength(15)),
      zipcode: text(required, maxLength(10)),
      address: text(required),
      number: text(),
      district: text(required),
      city: text(required),
      state: text(required),
      complement: text(),

      firstName: text(required),
      lastName: text(required),
      cellPhone: text(required, minLength(15), maxLength(15)),
      cpf: text(required, minLength(14), ValidarCpf),
      employmentRelationship: text(required),
      anotherEmploymentRelationship: new FormControl(
        { value: '', disabled: true },
        { nonNullable: true, validators: required },
      ),

      email: text(required, email, cannotContainSpace),
      emailClone: text(required, email, cannotContainSpace),
      password: text(required, minLength(8)),
      passwordClone: text(required, minLength(8)),
      terms_accepted: flag(requiredTrue),
      whatsapp_terms_accepted: flag(),
      marketing_terms_accepted: flag(),
      contact_terms_accepted: flag(),
    },
    [repeats('email', 'emailClone', { ignoreCase: true }), repeats('password', 'passwordClone')],
  );
}

/** What each step asks for before it leads on, in the order in which the customer is told. */
const steps: Partial<Record<keyof CompanyFormGroup['controls'], string>>[] = [
  {
    cnpj: 'CNPJ',
    socialName: 'Razão Social',
    business: 'Ramo de atuação',
    phone: 'Telefone',
    zipcode: 'CEP',
    address: 'Endereço',
    district: 'Bairro',
    city: 'Cidade',
    state: 'Estado',
    emailCompany: 'E-mail',
    socialNumber: 'Inscrição Estadual ou marque a opção Isento de Inscrição Estadual',
  },
  {
    firstName: 'Nome',
    lastName: 'Último nome',
    cellPhone: 'Celular',
    cpf: 'CPF',
    employmentRelationship: 'Cargo',
    anotherEmploymentRelationship: 'Outro cargo',
  },
  {
    email: 'E-mail',
    emailClone: 'Confirme seu e-mail',
    password: 'Senha',
    passwordClone: 'Confirme a senha',
    terms_accepted: 'Termos de uso',
  },
];

/** The labels of the fields that keep the customer on a step, counted from 1. */
export function missingFields(form: CompanyFormGroup, step: number): string[] {
  // Step 1 reads `steps[0]`; a number outside 1 to 3 makes `Object.entries` throw. The labels keep
  // the order of the table. A disabled control isn't invalid and so is never listed.
  // `form.hasError(name)` adds errors that the group holds under a field's name, which the control
  // itself doesn't know of.
  return Object.entries(steps[step - 1])
    .filter(([name]) => form.get(name)?.invalid || form.hasError(name))
    .map(([, label]) => label);
}
