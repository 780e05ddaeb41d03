import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { wait } from '@/base/wait';
import { dynamicLinks } from '@/links/DynamicLinks';
import { incomingLinks } from '@/platform/links';
import { notifications } from '@/platform/notifications';
import { push } from '@/platform/push';
import { startTestStore } from '@/testing/testStore';
import { linkingOptions } from './linkingOptions';

const onLate = vi.fn();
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
  vi.spyOn(notifications, 'getLaunchNotification').mockResolvedValue(notification(local));
  vi.spyOn(push, 'getLaunchMessage').mockResolvedValue(pushed ? { data: { url: pushed } } : undefined);
}

test.each([
  [{ link: shortLink, url: 'short' }, 'expanded'],
  [{ link: { ...shortLink, params: {} }, url: 'short' }, 'short'],
  [{ local: 'local', pushed: 'pushed' }, 'local'],
  [{ pushed: 'pushed' }, 'pushed'],
  [{}, undefined],
])('the app starts with the first of %o', async (sources, expected) => {
  launch(sources);
  expect(await linkingOptions.getInitialURL(onLate)).toBe(expected);
  startTestStore();
  expect(await linkingOptions.getInitialURL(onLate)).toBeUndefined();
});

test('a silent service holds up nobody, and its answer is followed when it comes', async () => {
  vi.useFakeTimers();
  onTestFinished(() => {
    vi.useRealTimers();
  });
  launch({});
  vi.spyOn(dynamicLinks, 'getInitialLink').mockImplementation(async () => {
    await wait(20_000);
    return shortLink;
  });
  const started = linkingOptions.getInitialURL(onLate);
  await vi.advanceTimersByTimeAsync(5000);
  expect(await started).toBeUndefined();
  expect(onLate).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(15_000);
  expect(onLate).toHaveBeenCalledExactlyOnceWith('expanded');
});

test('a start without push messages is a start all the same', async () => {
  launch({});
  vi.spyOn(push, 'getLaunchMessage').mockRejectedValue(new Error('no service'));
  expect(await linkingOptions.getInitialURL(onLate)).toBeUndefined();
});

test.each([
  ['a push message', push, 'onMessageOpened'],
  ['a local notification over the app', notifications, 'onForegroundPress'],
  ['a local notification in the background', notifications, 'onBackgroundPress'],
] as const)('pressing %s opens its address', (_name, facility, feed) => {
  const listen = vi.spyOn(facility as typeof notifications, feed as 'onForegroundPress');
  const open = vi.fn();
  const stop = linkingOptions.subscribe(open);
  const [press] = listen.mock.calls[0] ?? [];
  press?.(notification());
  press?.(notification('torvel://basket'));
  startTestStore();
  press?.(notification('torvel://onboarding'));
  expect(open.mock.calls).toEqual([['torvel://basket']]);
  stop();
});
