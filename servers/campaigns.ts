import { area, Refusal } from './area.ts';
import { productsFor } from './catalogue.ts';
import { dateTime } from './world/dates.ts';
import { found } from './world/found.ts';
import { selectionRecord, selections, wholeSelection } from './world/selections.ts';

/** What stores and the group advertise. */
export const campaigns = area('/commerce');

campaigns.get('/api/products/market/:id/campaigns/selections/', (c) => {
  const { id } = c.env.world.store(c.req.param('id'));
  return c.json((selections[id] ?? []).map(selectionRecord));
});

campaigns.get('/api/products/market/:store/campaigns/selections/:id/', (c) => {
  const { world } = c.env;
  const store = world.store(c.req.param('store'));
  const selection = found(selections[store.id]?.find(({ id }) => id === Number(c.req.param('id'))));
  if (store.is_external_sale && !c.req.query('city')) throw new Refusal(400, 'Informe a cidade de entrega.');
  return c.json(wholeSelection(selection, productsFor(world, [store.id, ...store.product_markets])));
});

campaigns.get('/v2/campaigns/get-active-draw-campaigns', (c) =>
  c.json({
    active: true,
    start_date: dateTime(-30),
    end_date: dateTime(30),
    is_under_review: false,
    has_lucky_number: true,
    has_scratch_card: true,
    has_gift_card: true,
    image_background: '/img/banner/cafe.svg',
    image_award: '/img/banner/hortifruti.svg',
    url_winners: '/site/ganhadores',
    galery: [
      { order: 1, url_imagem: '/img/banner/cafe.svg' },
      { order: 2, url_imagem: '/img/banner/limpeza.svg' },
    ],
  }),
);
