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

/** Names that stand for a format, each with the type that asks for it. */
const named: Partial<Record<string, FieldKind & { for: string }>> = {
  city: { for: 'modal', control: 'city' },
  birthdate: { for: 'tel', control: 'input', type: 'tel', format: dateFormat, maxlength: 10 },
  phone: { for: 'tel', control: 'input', type: 'tel', format: phoneFormat },
  card_number: { for: 'card', control: 'input', type: 'tel', format: cardNumberFormat, maxlength: 19 },
  expiration_date: {
    for: 'expiration',
    control: 'input',
    type: 'tel',
    format: expirationFormat,
  },
  card_document: { for: 'card_document', control: 'input', type: 'tel', format: documentFormat },
};

/** What is drawn for a field. One that has a format's name but another type gets nothing but its label. */
export function fieldKind({ name, type, mask }: FormFieldDescriptor): FieldKind {
  if (type === 'toggle' || type === 'checkbox' || type === 'select' || type === 'password')
    return { control: type };
  const special = mask ? undefined : named[name];
  if (!special) return { control: 'input', type };
  return special.for === type ? special : { control: 'none' };
}
