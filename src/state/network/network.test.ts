/*
 * Sends network reports and cloud connection states to a test store and reads the result through
 * the selectors. The first test covers what the reducer stores, the second how the selector weighs
 * a report against the cloud connection.
 */
import { expect, test } from 'vitest';
import { wifiActionCreators } from '@/state/wifi/actions';
import type { ClientStatus } from '@/state/wifi/types';
import { startTestStore } from '@/testing/testStore';
import { networkActionCreators } from './actions';
import { isInternetReachableSelector, netInfoTypeSelector } from './selectors';

test('each network report replaces the previous one completely', () => {
  const { dispatch, getState } = startTestStore();
  const network = () => [netInfoTypeSelector(getState()), isInternetReachableSelector(getState())];
  // The state starts without a report, so both values are unknown. That differs from a reported
  // `false`.
  expect(network()).toEqual([undefined, undefined]);

  const details = { cellularGeneration: '5g' };
  dispatch({ type: 'SET_NET_INFO', payload: { type: 'cellular', isInternetReachable: true, details } });
  expect(network()).toEqual(['cellular', true]);

  // This report has no `details`. If the reducer merged reports, the `5g` of the previous one
  // would remain and the comparison would fail.
  const offline = { type: 'none', isInternetReachable: false };
  dispatch({ type: 'SET_NET_INFO', payload: offline });
  expect(getState().Network.netInfo).toEqual(offline);
});

test('a phone that is connected to the cloud is online, even if its network seems to have no internet', () => {
  const { dispatch, getState } = startTestStore();
  const report = (type: 'wifi' | 'none') =>
    dispatch(networkActionCreators.setNetInfo({ type, isInternetReachable: false }));
  const setClientStatus = (clientStatus: ClientStatus) =>
    dispatch(wifiActionCreators.setWifiState({ clientStatus }));
  const isOnline = () => isInternetReachableSelector(getState());
  report('wifi');
  expect(isOnline()).toBe(false);
  setClientStatus('connected');
  expect(isOnline()).toBe(true);
  setClientStatus('disconnected');
  expect(isOnline()).toBe(false);
  setClientStatus('connected');
  // The type `none` outweighs the cloud connection: the client still counts as connected, but the
  // selector returns the report's own `false`.
  report('none');
  expect(isOnline()).toBe(false);
});
