import { area, Refusal, signedIn } from './area.ts';
import type { User } from './world/records.ts';

export const accounts = area('/commerce');

accounts.get('/android-minimal-version', (c) => c.json(c.env.world.minimalVersion));
accounts.get('/ios-minimal-version', (c) => c.json(c.env.world.minimalVersion));

accounts.post('/auth/login', async (c) => {
  const { email, password } = await c.req.json<{ email: string; password: string }>();
  const person = c.env.world.personKnownAs(email);
  if (person?.password !== password) {
    throw new Refusal(400, {
      non_field_errors: ['Impossível fazer login com as credenciais fornecidas.'],
    });
  }
  return c.json({ auth_token: person.token });
});

accounts.get('/auth/me', signedIn, (c) => c.json(c.var.person.user));

accounts.patch('/auth/me', signedIn, async (c) => {
  const { world } = c.env;
  const { user } = c.var.person;
  const changes = await c.req.json<Partial<User>>();
  if (changes.phone && changes.phone !== user.phone) {
    if (world.people.some((person) => person.user.phone === changes.phone)) {
      throw new Refusal(400, { phone: ['Este telefone já está em uso.'] });
    }
    user.phone_verified = false;
  }
  return c.json(Object.assign(user, changes));
});
