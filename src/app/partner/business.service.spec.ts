import { onlinePhone } from '../../testing/test-phone';
import { BusinessService } from './business.service';
import type { BusinessProfile } from './partner.model';

it('finds a new business at once, though its server keeps the name in capitals', async () => {
  const { http, servers, signIn } = await onlinePhone();
  await signIn('marina');
  servers.retell('GET', '*/b2b-profile/', ({ results }: { results: BusinessProfile[] }) => ({
    results: results.map((one) => ({ ...one, fantasy_name: one.fantasy_name.toUpperCase() })),
  }));
  const service = new BusinessService(http);
  await service.createB2bProfile({ fantasy_name: 'Pão da Marina', segment: '1', rca_user: '' });
  servers.received.length = 0;
  expect(await service.getB2bProfile()).toMatchObject([{ fantasy_name: 'PÃO DA MARINA' }]);
  expect(servers.received).toHaveLength(1);
});
