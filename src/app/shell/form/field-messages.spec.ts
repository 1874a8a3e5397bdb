import { FormControl, FormGroup, Validators } from '@angular/forms';
import { fieldKind } from './field-kind';
import { fieldMessages } from './field-messages';
import { repeats } from './repeats';

const required = 'Campo obrigatório.';
const notYourName = 'Para sua segurança, não utilize seu nome para senha.';

function formOf(values: Record<string, string | boolean>, validators = Validators.required): FormGroup {
  const controls = Object.entries(values).map(([name, value]) => [name, new FormControl(value, validators)]);
  return new FormGroup(Object.fromEntries(controls) as Record<string, FormControl>);
}

const field = (name: string, type = 'text') => ({ name, control: name, display: name, type });

it('says what is missing once the customer has left the field', () => {
  const form = formOf({ firstName: '', lastName: '' });
  expect(fieldMessages(field('firstName'), form)).toEqual([]);
  form.controls['firstName'].markAsTouched();
  expect(fieldMessages(field('firstName'), form)).toEqual([required]);
  expect(fieldMessages({ ...field('firstName'), helpText: 'Como se chama?' }, form)).toEqual([
    'Como se chama?',
  ]);
  expect(fieldMessages(field('lastName'), form)).toEqual([]);
});

it.each([
  {
    control: 'phone',
    value: '12345',
    rule: Validators.minLength(15),
    says: ['O campo contém 5 de 15 obrigatórios.'],
  },
  { control: 'email', value: 'maria', rule: Validators.email, says: ['Email inválido'] },
  {
    control: 'code',
    value: 'a',
    rule: Validators.pattern('b'),
    says: ['A senha deve conter no mínimo 8 dígitos.'],
  },
  {
    control: 'expiration_date',
    value: '01/20',
    rule: () => ({ expirationDate: 'Cartão vencido' }),
    says: ['Cartão vencido'],
  },
  {
    control: 'cpf',
    value: '123',
    rule: Validators.minLength(14),
    says: ['O campo contém 3 de 14 obrigatórios.', 'CPF inválido'],
  },
  { control: 'card_document', value: '1', rule: () => ({ cpfInvalido: true }), says: ['CPF inválido.'] },
])('explains "$value" as $control', ({ control, value, rule, says }) => {
  const form = formOf({ [control]: value }, rule);
  form.markAllAsTouched();
  expect(fieldMessages(field(control), form)).toEqual(says);
});

it('holds a form back until the second fields repeat the first ones, and adds what the server says', () => {
  const form = formOf({
    firstName: '',
    email: 'ana@a.br',
    emailClone: 'ana@b.br',
    password: '',
    passwordClone: '',
  });
  form.addValidators([
    repeats('email', 'emailClone', { ignoreCase: true }),
    repeats('password', 'passwordClone'),
  ]);
  form.updateValueAndValidity();
  expect(fieldMessages(field('emailClone', 'email'), form)).toEqual([]);
  form.markAsTouched();
  const errors = { emailClone: ['Um', 'Dois'], email: 'Três' };
  expect(fieldMessages(field('emailClone', 'email'), form, errors)).toEqual([
    'Os e-mails não correspondem',
    'Um',
    'Dois',
  ]);
  expect(fieldMessages(field('password', 'password'), form, {}, true)).toEqual([notYourName]);
  // E-mail fields show small letters, so a capital can't be what holds the customer back. In a password it counts.
  form.patchValue({ emailClone: 'Ana@a.br', password: 'Lua-clara', passwordClone: 'lua-clara' });
  expect(fieldMessages(field('emailClone', 'email'), form)).toEqual([]);
  expect(fieldMessages(field('passwordClone', 'password'), form)).toEqual(['As senhas não correspondem']);
  expect(form.valid).toBe(false);
  form.patchValue({ firstName: 'Ana', password: 'lua-clara' });
  expect(form.valid).toBe(true);
});

it.each([
  { name: 'phone', type: 'text', control: 'none' },
  { name: 'phone', type: 'tel', control: 'input' },
  { name: 'city', type: 'modal', control: 'city' },
  { name: 'city', type: 'password', control: 'password' },
  { name: 'birthdate', type: 'text', mask: {}, control: 'input' },
  { name: 'nickname', type: 'nickname', control: 'input' },
])('draws $name of type $type as $control', ({ control, ...descriptor }) => {
  expect(fieldKind({ ...field(descriptor.name), ...descriptor })).toMatchObject({ control });
});
