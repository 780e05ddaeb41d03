import type { NetInfoConfiguration } from '@react-native-community/netinfo';
import { expect, onTestFinished, test, vi } from 'vitest';
import { config } from '@/base/config';
import { onNetworkChange } from './index.ts';

/** What an iPhone asks whether a network leads to the internet, as the library does it. */
const iPhone = vi.hoisted(() => ({ asks: {} as Partial<NetInfoConfiguration> }));
const android = vi.hoisted(() => ({ report: (_status: object) => {} }));
vi.mock('@react-native-community/netinfo', () => ({
  configure: (asks: Partial<NetInfoConfiguration>) => Object.assign(iPhone.asks, asks),
  addEventListener(listener: (status: object) => void) {
    android.report = listener;
    const { reachabilityUrl = 'https://elsewhere.example.com', reachabilityTest } = iPhone.asks;
    const tell = (isInternetReachable?: boolean) => listener({ type: 'wifi', isInternetReachable });
    fetch(reachabilityUrl)
      .then((answer) => reachabilityTest?.(answer))
      .then(tell, () => tell(false));
    return () => {};
  },
}));

test('an iPhone is online where it reaches the cloud, whatever that answers and whoever else is blocked', async () => {
  onTestFinished(() => {
    vi.unstubAllGlobals();
  });
  vi.stubGlobal('fetch', async (url: string) => {
    if (url !== config.API_ENDPOINT) throw new TypeError('Network request failed');
    return new Response('', { status: 403 });
  });
  const heard = vi.fn();
  onNetworkChange(heard);
  await vi.waitFor(() => expect(heard).toHaveBeenCalledWith({ type: 'wifi', isInternetReachable: true }));
});

test('an Android phone that hasn’t looked at its network yet is not offline', () => {
  const heard = vi.fn();
  onNetworkChange(heard);
  android.report({ type: 'unknown', isInternetReachable: false });
  android.report({ type: 'wifi', isInternetReachable: true });
  android.report({ type: 'none', isInternetReachable: false });
  expect(heard.mock.calls.map(([{ isInternetReachable }]) => isInternetReachable)).toEqual([
    null,
    true,
    false,
  ]);
});
