/*
 * Answers the app's questions about the partner programme and about the seller's bank account. One
 * area only says whether the programme shows, and the other holds the seller's own pages. What the
 * signed-in routes read and write lies on the person in the world, so a bank posted here is what
 * the next request for it returns.
 */
import { area, signedIn } from './area.ts';
import { banks, type noBank } from './world/partner.ts';
import { Refusal } from './world/refusal.ts';

/**
 * Whether somebody may see the partner programme. A server of its own says so. It answers visitors too, since a refusal
 * would stop the home tab.
 */
export const partnerSwitch = area('/partner');

partnerSwitch.get('/socindaenabled', (c) => {
  // No `signedIn` here: without a person the first name becomes '', which is not in the list, and
  // the answer is false.
  const person = c.env.world.personWithToken(c.req.header('Authorization'));
  return c.json({
    c2c_enabled: ['Júlia', 'Caio', 'Otávio', 'Bruno'].includes(person?.user.first_name ?? ''),
  });
});

export const partner = area('/commerce');

partner.post('/auth/me/register_seller/', signedIn, (c) => {
  c.var.person.user.c2c_status = 'Aguardando aprovação';
  return c.json({});
});

partner.get('/auth/me/bank', signedIn, (c) => c.json(c.var.person.bank));

partner.post('/auth/me/bank', signedIn, async (c) => {
  const account = await c.req.json<typeof noBank>();
  // The space after the code makes it match whole: "10" does not pick a bank whose name begins
  // with "104 ".
  const bank = banks.find((name) => name.startsWith(`${account.bank} `));
  if (!bank) throw new Refusal(400, { bank: ['Banco inválido.'] });
  // `bank_display` comes after the spread, so the name from the list wins over one that the
  // request sends.
  c.var.person.bank = { ...account, bank_display: bank };
  return c.json({});
});

partner.get('/brasilian-bank', (c) => c.json(banks.map((full_name) => ({ full_name }))));
partner.get('/auth/me/c2c/balance/', signedIn, (c) => c.json({ balance: c.var.person.balance }));
partner.get('/auth/me/c2c/extract/', signedIn, (c) => c.json(c.var.person.commissions));
partner.get('/auth/me/orders/c2c', signedIn, (c) => c.json({}));
