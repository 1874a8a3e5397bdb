/*
 * Serves the birthday campaign from the `prizes` that each person carries in the world. The
 * campaign itself is a fixed answer whose dates move with today, so it is always running. The
 * lists of numbers and vouchers go through `pageOf`, and the two actions on a scratch card go
 * through `cardOf`. Accepting the terms, scratching and marking change the person's own data, so
 * later requests show the result.
 */
import { area, signedIn } from './area.ts';
import { dateTime } from './world/dates.ts';
import { found } from './world/found.ts';
import type { Person } from './world/people.ts';
import { scratch } from './world/prize-draw.ts';

/** The group's birthday: lucky numbers, vouchers, scratch cards and gift cards. */
export const prizeDraw = area('/');

prizeDraw.get('/commerce/v2/campaigns/get-active-draw-campaigns', (c) =>
  c.json({
    active: true,
    start_date: dateTime(-30),
    end_date: dateTime(30),
    is_under_review: false,
    has_lucky_number: true,
    has_scratch_card: true,
    has_gift_card: true,
    image_background: '/img/confetti/fundo.svg',
    image_award: '/img/prize/festa.svg',
    url_winners: '/site/ganhadores',
    galery: [
      { order: 3, url_imagem: '/img/prize/televisor.svg' },
      { order: 1, url_imagem: '/img/prize/carro.svg' },
      { order: 2, url_imagem: '/img/prize/casa.svg' },
    ],
  }),
);

prizeDraw.get('/commerce/v2/campaigns/terms-accepted', (c) => {
  // Visitors may ask too, and get false, as does a person who has not accepted yet.
  const person = c.env.world.personWithToken(c.req.header('Authorization'));
  return c.json({ terms_accepted: person?.prizes.termsAccepted ?? false });
});

prizeDraw.post('/commerce/v2/campaigns/terms-accepted', signedIn, async (c) => {
  const { terms_accepted } = await c.req.json<{ terms_accepted?: unknown }>();
  // Only a real `true` accepts. The string "true" or a missing field counts as a refusal, and also
  // takes back an earlier acceptance.
  c.var.person.prizes.termsAccepted = terms_accepted === true;
  return c.json({ terms_accepted: terms_accepted === true });
});

prizeDraw.post('/cashback/qrs/consumer/register/sync', signedIn, (c) => c.json({}));
prizeDraw.get('/cashback/qrs/get/consumer/by/document/sync', signedIn, (c) => c.json({}));

prizeDraw.post('/cashback/qrs/coupon/by/user/sync', signedIn, async (c) => {
  const { pag } = await c.req.json<{ pag: number | string }>();
  // `pag` counts from 1 and may come as a string, while `pageOf` counts from 0: "1" asks for page
  // 0.
  const { total, pages, entries } = pageOf(c.var.person.prizes.luckyNumbers, Number(pag) - 1);
  return c.json({ total, paginas: pages, retorno: { lista: entries } });
});

prizeDraw.get('/cashback/purchase-ticket/', signedIn, (c) => {
  // Unlike `pag` above, this page is handed on as it comes, so 0 is the first.
  const { total, pages, entries } = pageOf(c.var.person.prizes.vouchers, Number(c.req.query('page')));
  return c.json({ count: total, total_pages: pages, results: entries });
});

prizeDraw.post('/cashback/qrs/giftcard/by/user/sync', signedIn, (c) => c.json(c.var.person.prizes.giftCards));
prizeDraw.post('/cashback/qrs/scrape/by/user/sync', signedIn, (c) =>
  c.json(c.var.person.prizes.scratchCards),
);

prizeDraw.post('/cashback/qrs/perform/scrape/sync', signedIn, async (c) => {
  const card = cardOf(c.var.person, await c.req.json());
  // `card` is the object in the person's own list, not a copy, so what `scratch` changes in it
  // both stays and goes out in the answer.
  scratch(card);
  return c.json(card);
});

prizeDraw.post('/cashback/qrs/mark/scrape/sync', signedIn, async (c) => {
  cardOf(c.var.person, await c.req.json()).entrega = true;
  return c.json({});
});

/**
 * Looks among this person's cards alone, so the id of somebody else's card is not found. The id
 * may come as a number or a string.
 */
function cardOf({ prizes }: Person, { id }: { id: number | string }) {
  return found(prizes.scratchCards.find((card) => card.id === Number(id)));
}

/** Ten a page, counted from 0. */
function pageOf<T>(all: T[], page: number) {
  // With 23 entries there are 3 pages, and page 2 holds the last three. A page past the end is
  // empty, and an empty list has 0 pages.
  return {
    total: all.length,
    pages: Math.ceil(all.length / 10),
    entries: all.slice(page * 10, page * 10 + 10),
  };
}
