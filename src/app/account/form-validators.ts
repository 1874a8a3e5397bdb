import { type AbstractControl, type ValidationErrors, type ValidatorFn, Validators } from '@angular/forms';
import { DocumentCheckDigits, documentKind } from './document-check-digits';

type TextControl = AbstractControl<string | null | undefined>;

const longestCpf = '000.000.000-00'.length;

/** Rules for the fields of the account and payment forms. */
export class FormValidators {
  static ValidarCpf(this: void, { value }: TextControl): ValidationErrors | null {
    return DocumentCheckDigits.ValidarCPF(value) ? null : { cpfInvalido: true };
  }

  static ValidarCnpj(this: void, { value }: TextControl): ValidationErrors | null {
    return DocumentCheckDigits.ValidarCNPJ(value) ? null : { cnpjInvalido: true };
  }

  /** A CPF or a CNPJ: the length as written, mask included, says which one is meant. */
  static ValidDocument(this: void, { value }: TextControl): ValidationErrors | null {
    const text = value ?? '';
    if (text.length > longestCpf)
      return DocumentCheckDigits.ValidarCNPJ(text) ? null : { cnpjInvalido: true };
    return text && DocumentCheckDigits.ValidarCPF(text) ? null : { cpfInvalido: true };
  }

  /** All forms that take an e-mail address ask this rule: what the registration takes must lead in later. */
  static email(this: void, control: TextControl): ValidationErrors | null {
    const { value } = control;
    const isAddress = !value || (!Validators.email(control) && /\.[^.@]{2,}$/.test(value));
    return isAddress ? null : { email: true };
  }

  /** Refuses an empty text, and one of blanks alone. Blanks around or between letters pass. */
  static noWhitespaceValidator(this: void, { value }: TextControl): ValidationErrors | null {
    return value?.trim() ? null : { whitespace: true };
  }

  static cannotContainSpace(this: void, { value }: TextControl): ValidationErrors | null {
    return value?.includes(' ') ? { cannotContainSpace: true } : null;
  }
}

/** What people sign in with: an e-mail address, a CPF or a CNPJ. */
export function loginIdentifierValidator(): ValidatorFn {
  return (control: TextControl) => {
    const { value } = control;
    const isKnown = !!value && (!FormValidators.email(control) || !!documentKind(value));
    return isKnown ? null : { loginIdentifierInvalido: true };
  };
}
