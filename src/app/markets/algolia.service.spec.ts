/*
 * Checks whom `AlgoliaService` names in its events and how often it sends one that was refused.
 * `serviceFor` builds the service on a fake `post` and a small user store, and the tests read the
 * sent events back from the recorded calls.
 */
import type { User } from '../account/user.model';
import type { UserService } from '../account/user.service';
import type { HttpService } from '../shell/core/http.service';
import { AlgoliaService } from './algolia.service';

interface Sent {
  events: { userToken: string; timestamp: number }[];
}

/**
 * `stored` lives in the closure, so what the service saves with `setCurrentUser` is what the next
 * `getCurrentUser` tells. Without that, a single look-up couldn't be tested.
 */
function serviceFor(user: Partial<User> | null, post = vi.fn().mockResolvedValue({})) {
  let stored = user;
  const userService = {
    getCurrentUser: () => Promise.resolve(stored as User | null),
    getProfile: vi.fn().mockResolvedValue({ id: 7 }),
    setCurrentUser: (changed: User) => Promise.resolve((stored = changed)),
  };
  const service = new AlgoliaService(
    { post } as Partial<HttpService> as HttpService,
    userService as Partial<UserService> as UserService,
  );
  // The body is the second argument of `post`, and only its first event is read.
  const events = () => post.mock.calls.map(([, body]) => (body as Sent).events[0]);
  return { service, userService, events };
}

it('knows visitors by one token, and customers by their id, which it looks up once', async () => {
  const visitor = serviceFor(null);
  await visitor.service.sendEvent('click', 'eventNameProductCliked', [101007]);
  expect(visitor.events()[0].userToken).toBe('0000');

  const customer = serviceFor({ first_name: 'Marina' });
  await customer.service.sendEvent('click', 'eventNameProductCliked', [101007]);
  await customer.service.sendEvent('conversion', 'eventNameProductIntoCart', [101007]);
  // The stored customer has no id at first, so the 7 comes from `getProfile` and is sent as text.
  // The second event must do without another look-up.
  expect(customer.events().map(({ userToken }) => userToken)).toEqual(['7', '7']);
  expect(customer.userService.getProfile).toHaveBeenCalledOnce();
});

it.each([
  { status: 422, posts: 2 },
  { status: 500, posts: 1 },
])('sends an event refused with $status $posts times in all', async ({ status, posts }) => {
  const { service, events } = serviceFor({ userId: 1 }, vi.fn().mockRejectedValue({ status }));
  const sending = service.sendEvent('click', 'eventNameProductCliked', [1]);
  // The refusal reaches the caller in both cases, also after the second attempt.
  await expect(sending).rejects.toEqual({ status });
  expect(events()).toHaveLength(posts);
  // `setHours` returns milliseconds, so the repeated event must carry 00:01 of the current day,
  // local time.
  if (posts === 2) expect(events()[1].timestamp).toBe(new Date().setHours(0, 1, 0, 0));
});
