/*
 * Answers cashback requests from the wallet entries of the signed-in person, with fixed, mostly
 * empty answers where the demo keeps no data.
 */
import { area, signedIn } from './area.ts';
import { documentOf } from './world/people.ts';
import { balanceOf } from './world/wallet.ts';

/** Money that came back, to be spent in a checkout or at a till. */
export const wallet = area('/');

// The counter goes up first, so the tokens start with 482919, 865838 and 348757. The remainder
// keeps them at six digits, and none repeats within 900,000 calls.
wallet.get('/cashback/user/token/', signedIn, (c) =>
  c.json({ token: String(100_000 + ((++c.env.world.lastIds.token * 382_919) % 900_000)) }),
);

wallet.get('/cashback/qrs/cashback/balance/sync', signedIn, (c) =>
  c.json({ retorno: balanceOf(c.var.person.wallet, documentOf(c.var.person.user)) }),
);

wallet.get('/cashback/qrs/cashback/extract/sync', signedIn, (c) =>
  c.json({ retorno: { registros: c.var.person.wallet } }),
);

// Endpoints that older versions of the app ask.
wallet.get('/cashback/user/balance/', signedIn, (c) => c.json({ balance: 0 }));
// Built from the same entries as the newer extract, under other field names; the creation time
// fills two of them.
wallet.get('/cashback/user/extract/', signedIn, (c) =>
  c.json(
    c.var.person.wallet.map(({ dataHoraCriacao, dataDisponibilizacao }) => ({
      transactionType: 'Credit',
      transactionDate: dataHoraCriacao,
      generationDate: dataHoraCriacao,
      creditLiberationDate: dataDisponibilizacao,
    })),
  ),
);
wallet.get('/cashback/user/password/', signedIn, (c) => c.json({}));
wallet.get('/cashback/campaigns/', signedIn, (c) => c.json([{ products: [] }]));
wallet.get('/cashback/campaigns/:id/stores', signedIn, (c) => c.json([]));
// The one route here that answers without a sign-in.
wallet.get('/commerce/v2/cashback-banners/', (c) => c.json({ results: [] }));
