/*
 * Checks which address the app starts with and which ones it follows while running, using spies on
 * the link, notification and push services. `launch` sets what the sources return at the start,
 * and `onLateLink` receives an address that arrives after the limit. The store has a signed-in
 * user before each test; a test that calls `startTestStore()` again without state expects links to
 * be ignored from then on.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { wait } from '@/base/wait';
import { dynamicLinks } from '@/links/DynamicLinks';
import { incomingLinks } from '@/platform/links';
import { notifications } from '@/platform/notifications';
import { push } from '@/platform/push';
import { startTestStore } from '@/testing/testStore';
import { linkingOptions } from './linkingOptions';

const onLateLink = vi.fn();
const notification = (url?: string) => ({ id: 'N1', data: { url } });
const shortLink = { url: '', baseUrl: '', path: '', params: { url: 'expanded' }, utmTags: {} };

beforeEach(() => {
  vi.restoreAllMocks();
  startTestStore({ state: { Auth: { user: { user_id: 'U1' } } } });
});

function launch({
  link,
  url,
  local,
  pushed,
}: {
  link?: object;
  url?: string;
  local?: string;
  pushed?: string;
}) {
  vi.spyOn(dynamicLinks, 'getInitialLink').mockResolvedValue(link as typeof shortLink);
  vi.spyOn(incomingLinks, 'getInitialUrl').mockResolvedValue(url);
  // Without `local` there is still a notification, but its `url` is undefined; without `pushed`
  // there is no message at all. `urlOf` must turn both into undefined.
  vi.spyOn(notifications, 'getLaunchNotification').mockResolvedValue(notification(local));
  vi.spyOn(push, 'getLaunchMessage').mockResolvedValue(pushed ? { data: { url: pushed } } : undefined);
}

// The rows follow the order in `findInitialUrl`. In the second, `params: {}` makes
// `handleDynamicLink` return undefined, so the plain address 'short' is used.
test.each([
  [{ link: shortLink, url: 'short' }, 'expanded'],
  [{ link: { ...shortLink, params: {} }, url: 'short' }, 'short'],
  [{ local: 'local', pushed: 'pushed' }, 'local'],
  [{ pushed: 'pushed' }, 'pushed'],
  [{}, undefined],
])('of several links that could have started the app, the first one opens: %o', async (sources, expected) => {
  launch(sources);
  expect(await linkingOptions.getInitialURL(onLateLink)).toBe(expected);
  startTestStore();
  expect(await linkingOptions.getInitialURL(onLateLink)).toBeUndefined();
});

test("a slow service doesn't delay the start, and its link opens when it arrives", async () => {
  vi.useFakeTimers();
  onTestFinished(() => {
    vi.useRealTimers();
  });
  launch({});
  vi.spyOn(dynamicLinks, 'getInitialLink').mockImplementation(async () => {
    await wait(20_000);
    return shortLink;
  });
  const started = linkingOptions.getInitialURL(onLateLink);
  // The limit of 5000 ms ends the race with undefined. The remaining 15 000 ms complete the 20 000
  // of the service, and only then does the late callback run.
  await vi.advanceTimersByTimeAsync(5000);
  expect(await started).toBeUndefined();
  expect(onLateLink).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(15_000);
  expect(onLateLink).toHaveBeenCalledExactlyOnceWith('expanded');
});

test("the app also starts if push messages aren't available", async () => {
  launch({});
  // `findInitialUrl` awaits this promise last, and the `catch` in `getInitialURL` turns its
  // rejection into undefined.
  vi.spyOn(push, 'getLaunchMessage').mockRejectedValue(new Error('no service'));
  expect(await linkingOptions.getInitialURL(onLateLink)).toBeUndefined();
});

test.each([
  ['a push message', push, 'onMessageOpened'],
  ['a local notification while the app is open', notifications, 'onForegroundPress'],
  ['a local notification while the app is in the background', notifications, 'onBackgroundPress'],
] as const)('a tap on %s opens the link that it contains', (_name, facility, feed) => {
  const listen = vi.spyOn(facility as typeof notifications, feed as 'onForegroundPress');
  const open = vi.fn();
  const stop = linkingOptions.subscribe(open);
  // Take the callback that `subscribe` registered, so that the test can send taps to it directly.
  const [press] = listen.mock.calls[0] ?? [];
  press?.(notification());
  press?.(notification('torvel://basket'));
  startTestStore();
  press?.(notification('torvel://onboarding'));
  expect(open.mock.calls).toEqual([['torvel://basket']]);
  stop();
});
