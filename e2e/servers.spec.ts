/*
 * Checks two tools that other tests build on: answers queued ahead for a path, and a sign-in that
 * holds from the first page on.
 */
import { expect, test } from './fixture.ts';
import { signIn } from './sign-in.ts';

test('a test makes the next answers of a path fail, wait or get lost', async ({ page, servers }) => {
  await page.goto('/');
  const path = '/commerce/ios-minimal-version';
  const ask = () =>
    page.evaluate(
      (path) =>
        fetch(path).then(
          (answer) => answer.status,
          () => 'lost',
        ),
      path,
    );
  // Emptied because the page load may have asked for this path too, which would upset the count of
  // four below.
  servers.received.length = 0;

  // Both entries match the path and are used up in turn: two lost answers, one 503, then the usual
  // 200.
  servers.answerNext({ path, status: 0, times: 2 });
  servers.answerNext({ method: 'GET', path: '/commerce/*', status: 503 });
  expect([await ask(), await ask(), await ask(), await ask()]).toEqual(['lost', 'lost', 503, 200]);
  expect(servers.receivedAt('GET', path)).toHaveLength(4);
});

test('somebody of the demo is signed in before the app starts', async ({ page, servers }) => {
  await signIn(page, servers, 'Júlia');
  await page.goto('/tabs/profile/detail');
  await expect(page).toHaveURL('/tabs/profile/detail');
});
