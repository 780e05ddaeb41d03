/*
 * Tests the phones' `index.ts` against a simulated network library. Loading that module passes its
 * settings to `configure`, which keeps them in `iPhone`. Each subscription then stores its
 * listener in `android.report` and starts a reachability check with `fetch`. The first test waits
 * for the result of that check, while the second sends statuses by hand.
 */
import type { NetInfoConfiguration } from '@react-native-community/netinfo';
import { expect, onTestFinished, test, vi } from 'vitest';
import { config } from '@/base/config';
import { onNetworkChange } from './index.ts';

/** The configuration with which the library checks an iPhone's internet access. */
const iPhone = vi.hoisted(() => ({ configuration: {} as Partial<NetInfoConfiguration> }));
/**
 * Replaced on each subscription, so a test must call `onNetworkChange` before it reports anything.
 */
const android = vi.hoisted(() => ({ report: (_status: object) => {} }));
vi.mock('@react-native-community/netinfo', () => ({
  configure: (configuration: Partial<NetInfoConfiguration>) =>
    Object.assign(iPhone.configuration, configuration),
  addEventListener(listener: (status: object) => void) {
    android.report = listener;
    // Without a configured address, this one would be requested. The first test's `fetch` refuses
    // it, and the phone would seem offline.
    const { reachabilityUrl = 'https://elsewhere.example.com', reachabilityTest } = iPhone.configuration;
    const reportStatus = (isInternetReachable?: boolean) => listener({ type: 'wifi', isInternetReachable });
    fetch(reachabilityUrl)
      .then((answer) => reachabilityTest?.(answer))
      .then(reportStatus, () => reportStatus(false));
    return () => {};
  },
}));

test('an iPhone is online if it reaches the cloud, whatever the response', async () => {
  onTestFinished(() => {
    vi.unstubAllGlobals();
  });
  vi.stubGlobal('fetch', async (url: string) => {
    if (url !== config.API_ENDPOINT) throw new TypeError('Network request failed');
    // The status 403 shows that the content of the response doesn't matter: `reachabilityTest`
    // returns true for it, and only a failed request leads to false.
    return new Response('', { status: 403 });
  });
  const listener = vi.fn();
  onNetworkChange(listener);
  await vi.waitFor(() => expect(listener).toHaveBeenCalledWith({ type: 'wifi', isInternetReachable: true }));
});

test('an Android phone that hasn’t checked its network yet isn’t offline', () => {
  const listener = vi.fn();
  onNetworkChange(listener);
  // Android's first report says false, but its type `unknown` turns that into null. The last
  // report keeps its false, because the type `none` is a real answer.
  android.report({ type: 'unknown', isInternetReachable: false });
  android.report({ type: 'wifi', isInternetReachable: true });
  android.report({ type: 'none', isInternetReachable: false });
  expect(listener.mock.calls.map(([{ isInternetReachable }]) => isInternetReachable)).toEqual([
    null,
    true,
    false,
  ]);
});
