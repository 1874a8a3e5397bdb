import {
  cardNumberFormat,
  dateFormat,
  documentFormat,
  expirationFormat,
  type FieldFormat,
  phoneFormat,
} from './field-format';
import type { FormFieldDescriptor } from './form.model';

interface FieldKind {
  control: 'toggle' | 'checkbox' | 'select' | 'password' | 'city' | 'input' | 'none';
  /** Of the input element. */
  type?: string;
  format?: FieldFormat;
  maxlength?: number;
}

/** Fields that are drawn in a way of their own, by name. Each is drawn so only where it also has the type `givenAs`. */
const specialFields: Partial<Record<string, FieldKind & { givenAs: string }>> = {
  city: { givenAs: 'modal', control: 'city' },
  birthdate: { givenAs: 'tel', control: 'input', type: 'tel', format: dateFormat, maxlength: 10 },
  phone: { givenAs: 'tel', control: 'input', type: 'tel', format: phoneFormat },
  card_number: { givenAs: 'card', control: 'input', type: 'tel', format: cardNumberFormat, maxlength: 19 },
  expiration_date: { givenAs: 'expiration', control: 'input', type: 'tel', format: expirationFormat },
  card_document: { givenAs: 'card_document', control: 'input', type: 'tel', format: documentFormat },
};

/** What is drawn for a field. One with the name of a special field but another type gets nothing but its label. */
export function fieldKind({ name, type, mask }: FormFieldDescriptor): FieldKind {
  if (type === 'toggle' || type === 'checkbox' || type === 'select' || type === 'password') {
    return { control: type };
  }
  const special = mask ? undefined : specialFields[name];
  if (!special) return { control: 'input', type };
  return special.givenAs === type ? special : { control: 'none' };
}
