/*
 * Lists, adds, changes and removes the cards of the signed-in person. All of it works on the one
 * list `person.cards`, and adding or changing a card ends with `keepOneDefault`, so that a new
 * default takes the place of the old one.
 */
import { area, signedIn } from './area.ts';
import { cardFrom, type NewCard, type SavedCard } from './world/cards.ts';
import { demand } from './world/demand.ts';
import { found } from './world/found.ts';
import type { Person } from './world/people.ts';

/** The cards and vouchers that a customer has saved. */
export const cards = area('/commerce/auth/me');

cards.get('/payment-method/', signedIn, (c) => c.json({ results: c.var.person.cards }));

cards.post('/payment-method/', signedIn, async (c) => {
  const { person } = c.var;
  // The id is taken before the limit is checked, so a refused sixth card uses one up too, and ids
  // may have gaps.
  const card = cardFrom(await c.req.json<NewCard>(), ++c.env.world.lastIds.card);
  demand(person.cards.length < 5, 'Limite de cartões atingido.');
  person.cards.push(card);
  keepOneDefault(person, card);
  return c.json(card, 201);
});

cards.patch('/payment-method/:id/', signedIn, async (c) => {
  const body = await c.req.json<NewCard>();
  const card = cardOf(c.var.person, c.req.param('id'));
  // With a number the card is read anew under its old id; without one only `default` changes, and
  // whatever isn't `true` clears it. The object stays the same one, which `keepOneDefault` needs
  // to tell it from the others.
  Object.assign(card, body.card_number ? cardFrom(body, card.id) : { default: body.default === true });
  keepOneDefault(c.var.person, card);
  return c.json(card);
});

cards.delete('/payment-method/:id/', signedIn, (c) => {
  const { person } = c.var;
  const card = cardOf(person, c.req.param('id'));
  person.cards = person.cards.filter((other) => other !== card);
  return c.body(null, 204);
});

function cardOf(person: Person, id: string): SavedCard {
  return found(person.cards.find((card) => card.id === Number(id)));
}

/** Of several default cards only the newest stays one. */
function keepOneDefault(person: Person, newest: SavedCard): void {
  if (newest.default) for (const card of person.cards) card.default = card === newest;
}
