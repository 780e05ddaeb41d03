import { expect, test } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import { wifiActionCreators as actions } from './actions';
import { initialExclusionState, nextExclusionState } from './exclusion';
import { exclusionStateSelector } from './selectors';
import { ClientStatus } from './types';

test('action types don’t change', () => {
  expect(Object.entries(actions).map(([name, { type }]) => [name, type])).toEqual([
    ['setWifiState', 'WIFI_SET_STATE'],
    ['handlePubSubUpdate', 'WIFI_HANDLE_PUBSUB_UPDATE'],
    ['notify', 'WIFI_NOTIFY'],
    ['connectClient', 'WIFI_CONNECT_CLIENT'],
    ['connectClientSuccess', 'WIFI_CONNECT_CLIENT_SUCCESS'],
    ['connectClientFailed', 'WIFI_CONNECT_CLIENT_FAILED'],
    ['pubSubSuccess', 'WIFI_PUB_SUB_SUCCESS'],
    ['pubSubFailed', 'WIFI_PUB_SUB_FAILED'],
    ['checkAllDevicesStatus', 'WIFI_CHECK_ALL_DEVICES_STATUS'],
    ['checkAllDevicesStatusSuccess', 'WIFI_CHECK_ALL_DEVICES_STATUS_SUCCESS'],
    ['checkAllDevicesStatusFailed', 'WIFI_CHECK_ALL_DEVICES_STATUS_FAILED'],
    ['subscribeDevice', 'WIFI_SUBSCRIBE_DEVICE'],
    ['unsubscribeDevice', 'WIFI_UNSUBSCRIBE_DEVICE'],
    ['publish', 'WIFI_PUBLISH'],
    ['publishFailed', 'WIFI_PUBLISH_FAILED'],
    ['connectIotConnection', 'WIFI_CONNECT_IOT_CONNECTION'],
    ['handleIoTDisconnect', 'WIFI_HANDLE_IOT_DISCONNECT'],
    ['setExclusionState', 'WIFI_SET_EXCLUSION_STATE'],
    ['updateExclusionState', 'WIFI_UPDATE_EXCLUSION_STATE'],
    ['resetExclusionState', 'WIFI_RESET_EXCLUSION_STATE'],
  ]);
});

test('the slice stores the status of the cloud connection and of the search for appliances that break it', () => {
  const { dispatch, getState } = startTestStore();
  const exclusion = () => exclusionStateSelector(getState());
  expect(getState().Wifi.clientStatus).toBe(ClientStatus.CONNECTED);

  dispatch(actions.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  dispatch(actions.checkAllDevicesStatus());
  expect(getState().Wifi).toMatchObject({
    clientStatus: ClientStatus.DISCONNECTED,
    pubSubAutoReconnectCount: 0,
    checkAllDevicesStatusState: { loading: true },
  });

  const search = { ...initialExclusionState, isActive: true, excludedDeviceIds: ['a'], allDeviceIds: ['a'] };
  dispatch(actions.setExclusionState(search));
  dispatch(actions.updateExclusionState({ isActive: false }));
  expect(exclusion()).toEqual({ ...search, isActive: false });
  dispatch(actions.resetExclusionState());
  expect(exclusion()).toEqual(initialExclusionState);
});

test.each([
  [['a'], ['a']],
  [
    ['a', 'b', 'c', 'd'],
    ['a', 'b', 'c', 'd', 'ab', 'ac', 'ad', 'bc', 'bd', 'cd', 'abc', 'abd', 'acd', 'bcd', 'abcd'],
  ],
])(
  'a search among %j leaves out each group once, and leaves out none after it ends without a result',
  (ids, groups) => {
    let search = { ...initialExclusionState, isActive: true, allDeviceIds: ids, excludedDeviceIds: ['a'] };
    const excludedGroups = [];
    while (search.isActive && excludedGroups.length < 20) {
      excludedGroups.push(search.excludedDeviceIds.join(''));
      search = nextExclusionState(search);
    }
    expect(excludedGroups).toEqual(groups);
    expect(search.excludedDeviceIds).toEqual([]);
  },
);
