/*
 * Checks which address a campaign request goes to: the slash and the question mark in a store's id
 * are encoded, and the CPF loses its dots and dash.
 */
import { onlinePhone } from '../../../testing/test-phone';
import { CampaignsService } from './campaigns.service';

it("a store's id from the page's address stays one step of the request's path", async () => {
  const { http, servers } = await onlinePhone();
  const campaigns = new CampaignsService(http);
  servers.answerNext({ path: '/campaigns/*', status: 200, body: [] });

  await campaigns.getClientCampaign('../x?y', '100.200.301-69');
  await expect(campaigns.getClientCampaign('..', '100.200.301-69')).rejects.toThrow();

  // One address for two calls, since the id ".." was refused before a request was sent.
  expect(servers.received.map(({ url }) => url)).toEqual([
    '/campaigns/api/campaign-client/..%2Fx%3Fy/10020030169',
  ]);
});
