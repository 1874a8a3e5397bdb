/*
 * Plays the two voucher issuers with codes that work once. For VR, a grant code buys an access
 * token, and each call that saves or reads a card spends one such token. For Ticket, a page of
 * links sends the holder back with a code, which is then exchanged for an id token and a refresh
 * token. The codes of both wait in one set of the world, told apart by their prefix.
 */
import type { Context } from 'hono';
import { html } from 'hono/html';
import { randomUUID } from 'node:crypto';
import { area, foreign, needsKey } from './area.ts';
import type { Env } from './demo.ts';
import { page } from './pages.ts';
import { hasRightCheckDigit } from './world/cards.ts';
import { demandFields, filled, like, oneOf, optional, text } from './world/demand.ts';
import { found } from './world/found.ts';
import { Refusal } from './world/refusal.ts';
import type { World } from './world/world.ts';

/** The issuers of meal vouchers: VR captures a card, Ticket signs its holder in. */
export const vouchers = area('/');
for (const service of ['/vr/*', '/ticket/*']) vouchers.use(service, foreign);

const vr = { id: '00000000-0000-4000-8000-000000000001', secret: '00000000-0000-4000-8000-000000000002' };
/**
 * HTTP Basic credentials: id and secret joined by a colon, in Base64.
 */
const vrSecret = needsKey('Authorization', `Basic ${btoa(`${vr.id}:${vr.secret}`)}`);
const vrClient = needsKey('client_id', vr.id);

vouchers.post('/vr/oauth/grant-code', async (c) => {
  const body = await c.req.json<{ redirect_uri: string }>();
  demandFields(body, { client_id: oneOf(vr.id), redirect_uri: like(/\/vr\/back$/) });
  // The pattern above makes the address end in /vr/back, so the result ends in
  // /vr/back/?code=grant-… and needs no check for an existing query.
  return c.json({ redirect_uri: `${body.redirect_uri}/?code=${issue(c.env.world, 'grant')}` });
});

vouchers.post('/vr/oauth/access-token', vrSecret, async (c) => {
  const body = await c.req.json<{ code: string }>();
  demandFields(body, { grant_type: oneOf('authorization_code'), code: text });
  if (!redeem(c.env.world, 'grant', body.code)) throw new Refusal(401, { error: 'invalid_grant' });
  return c.json({ access_token: issue(c.env.world, 'access') });
});

vouchers.post('/vr/captura/v2/cartoes', vrClient, async (c) => {
  // Spends the token before the body is checked, so a call refused for its fields also needs a new
  // token next time.
  redeemAccessToken(c);
  const body = await c.req.json<{ numero_cartao: string; cvv: string }>();
  demandFields(body, {
    numero_cartao: like(/^\d{16}$/),
    nome_impressao: filled,
    cvv: like(/^\d{3,4}$/),
    mes_validade: (month) => typeof month === 'number' && month >= 1 && month <= 12,
    ano_validade: (year) => typeof year === 'number' && year >= 2000,
    nickname: optional(text),
  });
  const { numero_cartao: number, cvv } = body;
  // The fields are well formed by now; this refuses the card itself. 6370360000000007 passes, as
  // its prefix is known and its check sum is 30. CVV 000 gives a way to get a refusal with an
  // otherwise valid number.
  if (!/^(637036|637201)/.test(number) || !hasRightCheckDigit(number) || cvv === '000')
    throw new Refusal(422, { message: 'Cartão inválido' });
  const token = randomUUID();
  // Keeps only the last four and first six digits, here 0007 and 637036, under a random token. The
  // full number and the CVV are not stored.
  c.env.world.vrCards[token] = { ultimos4_digitos: number.slice(-4), bin: number.slice(0, 6) };
  return c.json({ cartao_token_id: token });
});

vouchers.get('/vr/captura/v2/cartoes/:token', vrClient, (c) => {
  redeemAccessToken(c);
  return c.json({ cartao: found(c.env.world.vrCards[c.req.param('token')]) });
});

const ticketClient = { client_id: oneOf('0'.repeat(32)), redirect_uri: like(/\/ticket\/back$/) };

vouchers.get('/ticket/connect/authorize', (c) => {
  const query = c.req.query();
  demandFields(query, {
    ...ticketClient,
    response_type: oneOf('code'),
    scope: oneOf('openid edg-xp-mealdelivery-api offline_access'),
    state: filled,
    nonce: filled,
    acr_values: oneOf('tenant:br-ben'),
    ui_locales: oneOf('pt'),
  });
  const { redirect_uri, state } = query;
  // Issued when the page opens, whichever link is followed. Both sign-in links carry this same
  // code, so only one of them can be exchanged; cancelling leaves it unused.
  const code = issue(c.env.world, 'ticket');
  const link = (label: string, answer: Record<string, string>) =>
    html`<a href="${redirect_uri}?${new URLSearchParams(answer).toString()}">${label}</a><br /><br />`;
  // The second link returns a state that the app did not send, and the third an error without a
  // code, so that both failures can be tried by hand.
  const links = [
    link('Entrar', { code, state }),
    link('Entrar com estado errado', { code, state: 'outro' }),
    link('Cancelar', { error: 'access_denied' }),
  ];
  return c.html(page('Ticket', html`${links}`));
});

vouchers.get('/ticket/back', (c) => c.html(page('Ticket', 'Você já pode voltar ao Vendaro.')));

vouchers.post('/ticket/connect/token', async (c) => {
  const form = await c.req.parseBody<{ code: string }>();
  demandFields(form, {
    ...ticketClient,
    client_secret: oneOf('0'.repeat(40)),
    grant_type: oneOf('authorization_code'),
    code: text,
  });
  // A second exchange of the same code ends here, since the first one removed it.
  if (!redeem(c.env.world, 'ticket', form.code)) throw new Refusal(400, { error: 'invalid_grant' });
  return c.json({ id_token: randomUUID(), refresh_token: randomUUID() });
});

type CodeKind = 'grant' | 'access' | 'ticket';

function issue(world: World, kind: CodeKind): string {
  const code = `${kind}-${randomUUID()}`;
  world.unusedCodes.add(code);
  return code;
}

/** True only the first time that a code comes back. */
function redeem(world: World, kind: CodeKind, code: string): boolean {
  // The kind is checked first, so a code sent to the wrong endpoint is refused but not used up.
  // Set.delete is true only if the code was still there.
  return code.startsWith(kind) && world.unusedCodes.delete(code);
}

function redeemAccessToken(c: Context<Env>): void {
  // A missing header becomes empty text, which lacks the prefix and is refused like a spent token.
  if (!redeem(c.env.world, 'access', c.req.header('access_token') ?? ''))
    throw new Refusal(401, { error: 'invalid_token' });
}
