/*
 * Checks that watchPermission reacts to a change of the Bluetooth permission and not to each state
 * update.
 */
import { expect, onTestFinished, test } from 'vitest';
import { phoneModel } from '@/platform/phoneModel';
import { getStore } from '@/state/access/store';
import { appActionCreators } from '@/state/app/actions';
import { startTestStore } from '@/testing/testStore';
import { watchPermission } from './useBluetoothEvent';

test('the app connects to hubs once, as soon as Android allows Bluetooth', () => {
  phoneModel.scanAndConnectRequired = true;
  const { dispatch, actions } = startTestStore();
  onTestFinished(watchPermission(getStore()));
  const allow = (androidScanAndConnectEnabled: boolean) => {
    actions.length = 0;
    dispatch(appActionCreators.setAppState({ androidScanAndConnectEnabled }));
    return actions.map(({ type }) => type);
  };
  // Still not allowed, so only the dispatched action itself is recorded.
  expect(allow(false)).toEqual(['APP_SET_STATE']);
  expect(allow(true)).toContain('BLUETOOTH_RECONNECT_FOR_ALL');
  // The permission was already granted, so the watched value stays the same and no second
  // connection starts.
  expect(allow(true)).toEqual(['APP_SET_STATE']);
});
