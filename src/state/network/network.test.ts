import { expect, test } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import { isInternetReachableSelector, netInfoTypeSelector } from './selectors';

test('each report takes the place of the last as a whole', () => {
  const { dispatch, getState } = startTestStore();
  const network = () => [netInfoTypeSelector(getState()), isInternetReachableSelector(getState())];
  expect(network()).toEqual([undefined, undefined]);

  const details = { cellularGeneration: '5g' };
  dispatch({ type: 'SET_NET_INFO', payload: { type: 'cellular', isInternetReachable: true, details } });
  expect(network()).toEqual(['cellular', true]);

  const offline = { type: 'none', isInternetReachable: false };
  dispatch({ type: 'SET_NET_INFO', payload: offline });
  expect(getState().Network.netInfo).toEqual(offline);
});
