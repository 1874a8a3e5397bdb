import type { User } from '../account/user.model';
import type { UserService } from '../account/user.service';
import { HttpFailure } from '../shell/core/http-failure';
import type { HttpService } from '../shell/core/http.service';
import { AlgoliaService } from './algolia.service';

interface Sent {
  events: { userToken: string; timestamp: number }[];
}

function serviceFor(user: Partial<User> | null, post = vi.fn().mockResolvedValue({})) {
  const userService = { getCurrentUser: () => Promise.resolve(user as User | null) };
  const service = new AlgoliaService(
    { post } as Partial<HttpService> as HttpService,
    userService as Partial<UserService> as UserService,
  );
  // A function, because the calls are recorded only after serviceFor has returned.
  const events = () => post.mock.calls.map(([, body]) => (body as Sent).events[0]);
  return { service, events };
}

it.each([
  { user: null, token: '0000' },
  { user: { id: 7 }, token: '7' },
])('knows $user by the token $token', async ({ user, token }) => {
  const { service, events } = serviceFor(user);
  await service.sendEvent('click', 'eventNameProductCliked', [101007]);
  expect(events()[0].userToken).toBe(token);
});

it.each([
  { status: 422, posts: 2 },
  { status: 500, posts: 1 },
])('sends an event refused with $status $posts times in all', async ({ status, posts }) => {
  const { service, events } = serviceFor({ id: 1 }, vi.fn().mockRejectedValue(new HttpFailure(status)));
  const sending = service.sendEvent('click', 'eventNameProductCliked', [1]);
  await expect(sending).rejects.toMatchObject({ status });
  // The second post has already been recorded here: sendEvent starts it before it throws the first
  // failure on, and doesn't wait for its result. That the second is refused too stays unseen by
  // the caller.
  expect(events()).toHaveLength(posts);
  if (posts === 2) expect(events()[1].timestamp).toBe(new Date().setHours(0, 1, 0, 0));
});
