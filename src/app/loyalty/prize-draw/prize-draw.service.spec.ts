/*
 * Runs the campaign and prize services against simulated servers, checking the queries they send
 * and what they make of unusual answers.
 */
import { onlinePhone } from '../../../testing/test-phone';
import { DrawCampaignService } from './draw-campaign.service';
import { PrizeDrawService } from './prize-draw.service';

it('the campaign is asked by its place where one is known, and runs strictly between its dates', async () => {
  const { http, servers } = await onlinePhone();
  const draw = new DrawCampaignService(http);
  // With no campaign read, both dates parse to NaN, and each comparison with NaN is false.
  expect(draw.checkStillHappening()).toBe(false);

  await draw.getActiveDrawCampaigns(-2.5, -44.3);
  // A latitude of 0 counts as no place, so the second query below has no coordinates.
  await draw.getActiveDrawCampaigns(0, -44.3);
  const { start_date } = await draw.getActiveDrawCampaignsByCitys('São Luís', 'MA');
  expect(servers.received.map(({ query }) => query)).toEqual([
    { coordinates: '-2.5,-44.3', enabled: 'true' },
    { enabled: 'true' },
    { city: 'São Luís', state: 'MA' },
  ]);

  expect(draw.checkStillHappening()).toBe(true);
  // Sets the clock to exactly the start, which does not yet count as running.
  const now = vi.spyOn(Date, 'now').mockReturnValue(Date.parse(start_date));
  expect(draw.checkStillHappening()).toBe(false);
  now.mockRestore();
});

it('an answer that is no card is not a card that lost, and a refused registration tells why', async () => {
  const { http, servers, signIn } = await onlinePhone();
  await signIn('tereza');
  const prizes = new PrizeDrawService(http);

  // The status is 200, so only the check for `id` or `premio` can turn this answer down.
  servers.answerNext({ path: '*/perform/scrape/sync', status: 200, body: { mensagem: 'Erro' } });
  expect(await prizes.PerformScrape({ id: 1 })).toBeUndefined();

  servers.answerNext({ path: '*/register/sync', status: 400, body: { mensagem: 'CPF inválido' } });
  await expect(prizes.registerConsumer()).rejects.toThrow('CPF inválido');
});
