import { expect, test } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import { smartDeviceActionCreators as actions } from './actions';

test('action types don’t change', () => {
  expect(Object.entries(actions).map(([name, { type }]) => [name, type])).toEqual([
    ['handleNewDevicesData', 'HANDLE_NEW_DEVICES_DATA'],
    ['handleNotificationAlerts', 'HANDLE_NOTIFICATION_ALERTS'],
    ['handleNotificationWarnings', 'HANDLE_NOTIFICATION_WARNINGS'],
    ['sendToDevice', 'SMART_DEVICE_SEND_TO_DEVICE'],
    ['sendToDeviceSuccess', 'SMART_DEVICE_SEND_TO_DEVICE_SUCCESS'],
    ['sendToDeviceFailed', 'SMART_DEVICE_SEND_TO_DEVICE_FAILED'],
  ]);
});

test('the state contains the phase of a command to an appliance', () => {
  const { dispatch, getState } = startTestStore();
  dispatch(actions.sendToDevice({ device: { device_id: 'cooker' }, command: 'pause' }));
  expect(getState().SmartDevice.sendToDeviceState).toMatchObject({ loading: true });
  dispatch(actions.sendToDeviceSuccess(true));
  expect(getState().SmartDevice.sendToDeviceState).toMatchObject({ loading: false, data: true });
});
