/*
 * Tells a company's credit limit, its open titles and its payment terms, mostly from the records
 * that the world keeps by customer. Customers without a record get a limit of 0 or an empty list
 * instead of an error.
 */
import { area, signedIn } from './area.ts';
import { freeCredit, paymentTerms } from './world/credit.ts';
import { Refusal } from './world/refusal.ts';

/** The credit of companies, which pay by bank slip. */
export const credit = area('/commerce');

credit.get('/api/gateway/boleto/user_balance/', signedIn, (c) => {
  const customer = c.req.query('bxcore_id') ?? c.var.person.user.id_bxcore ?? '';
  // For Sônia Vale the credit service always fails.
  if (customer === 'C605') throw new Refusal(400, 'Serviço indisponível.');
  // With no record both numbers are 0, so the answer says inactive and "Cliente sem limite!". A
  // limit that is wholly used still counts as active, because only `limit` is tested.
  const { limit, used } = c.env.world.credits[customer] ?? { limit: 0, used: 0 };
  const free = freeCredit({ limit, used });
  return c.json({
    credit_limit: limit,
    used_limit: used,
    tolerance_limit: free,
    user_active: limit > 0 ? 1 : 0,
    is_active: limit > 0,
    balance: free,
    description: limit > 0 ? 'Limite disponível' : 'Cliente sem limite!',
  });
});

credit.get('/api/gateway/boleto/user_financial_security/:customer/', signedIn, (c) =>
  c.json(c.env.world.titles[c.req.param('customer')] ?? []),
);

credit.post('/voderozoze/payment/:branch/deadlines/', signedIn, async (c) => {
  const { lines } = await c.req.json<{ lines: number[] }>();
  return c.json(paymentTerms(Number(c.req.param('branch')), lines.map(Number)));
});

credit.get('/voderozoze/payment/:code/newdeadlines/', signedIn, (c) => c.json([]));
