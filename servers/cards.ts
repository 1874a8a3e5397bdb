import { area, signedIn } from './area.ts';

/** Saved ways to pay. */
export const cards = area('/commerce/auth/me');

cards.get('/payment-method/', signedIn, (c) => c.json({ results: c.var.person.cards }));
