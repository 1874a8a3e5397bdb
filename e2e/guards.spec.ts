import { expect, test } from './fixture.ts';
import { button, field } from './screen.ts';

test('the stand-in tells mistakes from its own refusals', async ({ request, servers }) => {
  servers.world.personWithToken = () => {
    // Without a stack, the run's output stays clean.
    throw Object.assign(new Error('planted'), { stack: '' });
  };
  for (const { path, headers, fault } of [
    { path: '/commerce/nowhere', fault: 'no such route or file' },
    { path: '/assets/imgs/nothing.svg', fault: 'no such route or file' },
    { path: '/undefined/cart', headers: { 'Sec-Fetch-Dest': 'empty' }, fault: 'no such route or file' },
    { path: '/maps/geocode', headers: { Authorization: 'token 1' }, fault: "got a customer's token" },
    { path: '/commerce/auth/me', fault: 'threw Error: planted' },
    { path: '/commerce/layout/generic-content/unknown' },
  ] as { path: string; headers?: Record<string, string>; fault?: string }[]) {
    await expect(await request.get(path, { headers })).not.toBeOK();
    // Taking the faults also empties the list, so each row sees only its own. The row without a
    // fault is a plain refusal.
    expect.soft(servers.takeFaults()).toEqual(fault ? [`GET ${path}: ${fault}`] : []);
  }
});

test('a screen with an accessibility fault stops the road, though the clock stands still', async ({
  page,
}) => {
  await page.clock.install();
  await page.goto('/auth');
  await button(page, 'Já tenho uma conta').click();
  const password = field(page, 'Senha');
  await expect(password).toBeVisible();
  // Waits until the former screen is gone, as a transition could not finish once the clock is
  // paused.
  await expect(button(page, 'Já tenho uma conta')).toBeHidden();
  await page.clock.pauseAt(Date.now() + 60_000);
  const nameless = await password.evaluateHandle((field) =>
    field.closest('.ion-page')!.appendChild(document.createElement('button')),
  );

  // The action itself must fail, before the test's end.
  await expect(password.fill('segredo')).rejects.toThrow('button-name');
  await nameless.evaluate((button) => button.remove());
});
