/*
 * Answers the app's requests about accounts under /commerce: signing in, the profile,
 * registration, passwords, business profiles and the lists that forms choose from. The handlers
 * share the people of `c.env.world` and change them in memory, so one request sees what an earlier
 * one did. Routes with `signedIn` find their customer in `c.var.person`; the others look people up
 * themselves where they need one. Input that breaks a rule is thrown as a `Refusal`, mostly with
 * its messages under the names of the fields.
 */
import { area, signedIn } from './area.ts';
import { checkNewAccount, type NewAccount, newPerson } from './new-account.ts';
import { companies, employees, linesOfBusiness, positions } from './world/businesses.ts';
import { found } from './world/found.ts';
import type { Company, User } from './world/people.ts';
import { states } from './world/places.ts';
import { Refusal } from './world/refusal.ts';
import { digits } from './world/text.ts';
import type { World } from './world/world.ts';

export const accounts = area('/commerce');

accounts.get('/android-minimal-version', (c) => c.json(c.env.world.minimalVersion));
accounts.get('/ios-minimal-version', (c) => c.json(c.env.world.minimalVersion));

accounts.post('/auth/login', async (c) => {
  const { email, password } = await c.req.json<{ email: string; password: string }>();
  const person = c.env.world.personKnownAs(email);
  // For an unknown address `person` is undefined, which equals no password, so the answer is the
  // same as for a wrong password.
  if (person?.password !== password) {
    throw new Refusal(400, {
      non_field_errors: ['Impossível fazer login com as credenciais fornecidas.'],
    });
  }
  return c.json({ auth_token: person.token });
});

accounts.get('/auth/me', signedIn, (c) => {
  const { person } = c.var;
  // The app reads the profile again and again until the comparison of the face has ended.
  if (person.user.facematch_progress) {
    // Counts down one step per read. With 2 reads left, the answers are true, true, then false.
    // The object itself stays, so later reads still come here and still get false while the count
    // goes below zero.
    person.user.facematch_progress = { in_progress: person.readsDuringFacematch > 0 };
    person.readsDuringFacematch--;
  }
  return c.json(person.user);
});

accounts.patch('/auth/me', signedIn, async (c) => {
  const { user } = c.var.person;
  changeUser(c.env.world, user, await c.req.json<Partial<User>>());
  return c.json(user);
});

/**
 * The body mixes three things: contact fields of the user, fields of his company, and two ids,
 * `employment_relationship` and `core_business`, which stand for entries of the lists at
 * /positions and /core-business.
 */
interface CompanyChanges extends Partial<Omit<User, 'company'>> {
  employment_relationship?: number;
  another_position?: string;
  company: Partial<Company> & { core_business?: number };
}

accounts.patch('/auth/company', signedIn, async (c) => {
  const { user } = c.var.person;
  const { company, employment_relationship, another_position, ...contact } =
    await c.req.json<CompanyChanges>();
  // Taken out of the company's changes because `Object.assign` below would otherwise store the id
  // on the company; the name found for it is stored instead.
  const { core_business, ...changes } = company;
  const business = linesOfBusiness.find(({ id }) => id === Number(core_business))?.name;
  const position = positions.find(({ id }) => id === Number(employment_relationship))?.name;

  // Comes first because it refuses a phone that is already in use. The company and the position
  // are then still untouched.
  changeUser(c.env.world, user, contact);
  // An unknown id leaves `business` undefined. `Object.assign` skips undefined sources, so the
  // company keeps the line of business it had.
  Object.assign(found(user.company), changes, business && { business });
  // For "Outro" the customer's own words are stored instead of the list's name. An unknown id
  // changes nothing.
  if (position) user.positions = position === 'Outro' ? (another_position ?? '') : position;
  return c.json(user);
});

accounts.post('/auth/register', async (c) => {
  const { world } = c.env;
  const account = await c.req.json<NewAccount>();
  const errors = checkNewAccount(account, world);
  if (Object.keys(errors).length > 0) throw new Refusal(400, errors);
  world.people.push(newPerson(account, 5000 + world.people.length));
  return c.json({}, 201);
});

accounts.get('/auth/user_exist/', (c) => {
  const person = c.env.world.personKnownAs(c.req.query('cpf_or_cnpj') ?? '');
  return c.json({ email: found(person).user.email });
});

// Looks by phone alone when one is sent, else by CPF or CNPJ, else by e-mail. Both phones pass
// through `digits`, so they are compared in the same form. The password stays as it is.
accounts.post('/auth/password/reset', async (c) => {
  const { cpf_or_cnpj, email, phone } = await c.req.json<Record<string, string | undefined>>();
  const { world } = c.env;
  const person = phone
    ? world.people.find(({ user }) => digits(user.phone) === digits(phone))
    : world.personKnownAs(cpf_or_cnpj ?? email ?? '');
  if (!person) throw new Refusal(422, { email: 'E-mail não encontrado.' });
  return c.json({});
});

accounts.post('/auth/password/', signedIn, async (c) => {
  const { person } = c.var;
  const { current_password, new_password } = await c.req.json<Record<string, string>>();
  // The current password is checked before the length of the new one, so when both are wrong the
  // app hears of the current one only.
  if (current_password !== person.password) {
    throw new Refusal(422, { current_password: ['Senha atual inválida'] });
  }
  if (new_password.length < 8) {
    throw new Refusal(422, { new_password: ['A senha deve ter pelo menos 8 caracteres.'] });
  }
  person.password = new_password;
  return c.json({});
});

accounts.post('/auth/phone/send/', signedIn, (c) => c.json({ detail: 'Código enviado.' }));

accounts.post('/auth/phone/verify', signedIn, async (c) => {
  const { code } = await c.req.json<{ code: string }>();
  // Both codes are right. The second one shows whether the app keeps a leading zero.
  if (code !== '123456' && code !== '012345') throw new Refusal(400, { code: ['Código inválido.'] });
  c.var.person.user.phone_verified = true;
  return c.json({ verified: true });
});

accounts.post('/auth/notification', signedIn, async (c) => {
  // Kept on the person and not on `user`, so the profile from /auth/me does not contain it.
  c.var.person.pushId = (await c.req.json<{ id: string }>()).id;
  return c.json({});
});

accounts.post('/auth/me/profile-image', signedIn, (c) => c.json({}));

accounts.delete('/auth/delete-account/', signedIn, (c) => {
  const { world } = c.env;
  // Puts a new array in the world instead of shortening the old one, so take `world.people` afresh
  // and keep no reference to it across requests.
  world.people = world.people.filter((person) => person !== c.var.person);
  return c.json({ detail: 'Conta excluída.' });
});

// The customer asks the group to delete his account. Nobody does so here.
accounts.post('/v2/block-user/', signedIn, (c) => c.json({}));

accounts.get('/receita-federal/:cnpj', (c) => c.json(found(companies[c.req.param('cnpj')])));
accounts.get('/positions', (c) => c.json(positions));
accounts.get('/core-business', (c) => c.json(linesOfBusiness));
accounts.get('/locations/state/', (c) => c.json(states));

accounts.get('/customer/b2b-core-business', signedIn, (c) => c.json(linesOfBusiness));
accounts.get('/customer/b2b-profile/', signedIn, (c) => c.json({ results: c.var.person.businesses }));

accounts.post('/customer/b2b-profile/', signedIn, async (c) => {
  const { fantasy_name, segment, rca_user } = await c.req.json<Record<string, string>>();
  const { businesses } = c.var.person;
  const seller = c.env.world.people.find(({ user }) => user.external_sale_profile?.external_id === rca_user);
  // The seller's code is optional. It is refused only when one was sent and nobody has it; without
  // a code the profile gets null for `rca_user`.
  if (rca_user && !seller) throw new Refusal(422, { rca_user: 'Código de vendedor inválido.' });
  const line = linesOfBusiness.find(({ id }) => String(id) === segment);
  if (!line) throw new Refusal(400, { segment: ['Ramo inválido.'] });
  // The new id is one more than that of the last profile: 900 for the first, then 901. This relies
  // on new profiles going to the end of the list.
  businesses.push({
    id: (businesses.at(-1)?.id ?? 899) + 1,
    fantasy_name,
    segment: { name: line.name },
    rca_user: rca_user ? { rca_code: rca_user } : null,
  });
  return c.json({}, 201);
});

accounts.delete('/customer/b2b-profile/:id/', signedIn, (c) => {
  const { person } = c.var;
  // An id that matches nothing leaves the list as it was, and the answer is 204 all the same.
  person.businesses = person.businesses.filter(({ id }) => id !== Number(c.req.param('id')));
  return c.body(null, 204);
});

accounts.get('/operation-christmas/employee/:cpf', signedIn, (c) =>
  c.json(found(employees[c.req.param('cpf')])),
);
accounts.post('/operation-christmas/employee/recieved', signedIn, (c) => c.json({}));
accounts.get('/deliveryoptions', (c) => c.json([]));

/** Changes a user. Fields that no user has are ignored, and a new phone must be verified again. */
function changeUser(world: World, user: User, changes: Partial<User>): void {
  const { phone } = changes;
  // Sending the same phone again keeps its verification. The check for other owners runs before
  // any change, so a refusal leaves the user as he was.
  if (phone && phone !== user.phone) {
    if (world.people.some((person) => person.user.phone === phone)) {
      throw new Refusal(400, { phone: ['Este telefone já está em uso.'] });
    }
    user.phone_verified = false;
  }
  // Looks at the fields that this user object holds now: an optional field that is not set on it
  // cannot be added this way.
  Object.assign(user, Object.fromEntries(Object.entries(changes).filter(([field]) => field in user)));
}
