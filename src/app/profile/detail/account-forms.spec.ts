import type { Company, User } from '../../account/user.model';
import { AccountForms, birthdateFormat, type ChoiceLists } from './account-forms';

const options = (...names: string[]) => names.map((name, index) => ({ value: String(index + 1), name }));
const lists: ChoiceLists = {
  states: [{ value: 'MA', name: 'Maranhão' }],
  businesses: options('Padaria', 'Bar'),
  positions: options('Gerente', 'Outro'),
};

function owner(own: Partial<User> = {}, company: Partial<Company> = {}): User {
  return {
    first_name: 'Otávio',
    last_name: 'Pinho',
    phone: '(98) 90000-0004',
    positions: 'Gerente',
    terms_accepted: true,
    company: {
      company_name: 'Pinho Ltda',
      phone: '(98) 3200-0000',
      state: 'MA',
      business: 'Bar',
      ...company,
    },
    ...own,
  } as User;
}

function filled(user: User, offered = lists): AccountForms {
  const forms = new AccountForms();
  forms.fill(user);
  forms.fillChoices(user, offered);
  return forms;
}

function type<T>(field: { setValue(value: T): void; markAsDirty(): void }, value: T): void {
  field.markAsDirty();
  field.setValue(value);
}

it.each([
  ['12', '12'],
  ['120', '12/0'],
  ['12051', '12/05/1'],
  ['12/05/19901', '12/05/1990'],
  ['12/05/', '12/05'],
])('the date typed as %s reads %s', (typed, shown) => expect(birthdateFormat(typed, '')).toBe(shown));

it.each([
  { positions: 'Gerente', offered: lists.positions, chosen: '1', another: '', asked: false },
  { positions: 'Sócio', offered: lists.positions, chosen: '2', another: 'Sócio', asked: true },
  { positions: undefined, offered: lists.positions, chosen: '2', another: '', asked: true },
  { positions: '', offered: lists.positions, chosen: '', another: '', asked: false },
  { positions: 'Sócio', offered: options('Gerente'), chosen: '', another: '', asked: false },
])('the position "$positions" chooses "$chosen"', ({ positions, offered, chosen, another, asked }) => {
  const forms = filled(owner({ positions }), { ...lists, positions: offered });
  expect(forms.representative.value).toMatchObject({
    employmentRelationship: chosen,
    anotherEmploymentRelationship: another,
  });
  expect(forms.asksAnotherPosition()).toBe(asked);
});

it('leaves a choice empty that its list does not offer', () => {
  expect(filled(owner({}, { state: 'XX', business: 'Oficina' })).company.value).toMatchObject({
    state: '',
    business: '',
  });
});

it.each([
  { registered: '120', locks: [true, false, true] },
  { registered: '', locks: [false, true, false] },
])('the exemption empties the number "$registered" and flips its lock, for good', ({ registered, locks }) => {
  const user = owner({}, { social_registration: registered });
  const forms = filled(user);
  const seen = [forms.socialNumberLocked()];
  for (const ticked of [true, false]) {
    type(forms.company.controls.exempt, ticked);
    forms.fill(user);
    seen.push(forms.socialNumberLocked());
  }
  expect(seen).toEqual(locks);
  expect(forms.company.value.socialNumber).toBe('');
});

it('a reload fills what was saved, and keeps what was typed elsewhere or meanwhile', async () => {
  const forms = filled(owner());
  const { firstName, lastName } = forms.representative.controls;
  type(forms.company.controls.socialName, 'Nova Ltda');
  type(firstName, 'ana');
  await forms.save('representative', () => Promise.resolve(type(lastName, 'Lima')));
  forms.fill(owner({ first_name: 'Ana' }));
  expect([firstName.value, lastName.value, forms.company.value.socialName]).toEqual([
    'Ana',
    'Lima',
    'Nova Ltda',
  ]);
});

it('a phone counts as unsaved in the form where it was changed, until the server has it', async () => {
  const user = owner();
  const forms = filled(user);
  expect(forms.withUnsavedPhone(user)).toEqual([]);
  type(forms.representative.controls.cellPhone, '(98) 91111-2222');
  type(forms.company.controls.phone, '(98) 3200-0000');
  await expect(forms.save('representative', () => Promise.reject(new Error('Refused')))).rejects.toThrow();
  expect(forms.withUnsavedPhone(user)).toEqual(['representative']);
});

it('a profile holds what a form has sent once every field of it does', async () => {
  const forms = filled(owner());
  type(forms.representative.controls.employmentRelationship, '2');
  type(forms.representative.controls.anotherEmploymentRelationship, 'Sócio');
  let sent = {};
  await forms.save('representative', (body) => Promise.resolve((sent = body)));
  const isHeldBy = (profile: User) => forms.isHeld('representative', sent, profile);
  expect([owner(), owner({ positions: 'Sócio' })].map(isHeldBy)).toEqual([false, true]);
});

it.each([
  { id: '2', sent: 2 },
  { id: 'c2', sent: 'c2' },
])('a choice with the id "$id" is sent as its server counts', async ({ id, sent }) => {
  const offered = {
    ...lists,
    positions: [{ value: id, name: 'Gerente' }],
    businesses: [{ value: id, name: 'Bar' }],
  };
  const forms = filled(owner(), offered);
  const send = vi.fn().mockResolvedValue(undefined);
  await forms.save('representative', send);
  await forms.save('company', send);
  expect(send.mock.calls).toMatchObject([
    [{ employment_relationship: sent }],
    [{ company: { core_business: sent } }],
  ]);
});
