import { beforeEach, expect, test, vi } from 'vitest';
import { phoneModel } from '@/platform/phoneModel';
import { startTestStore } from '@/testing/testStore';
import { getMissingPermission } from './bluetoothRequirements';
import { checkRequestingPermissions, requestPermission } from './permissionRequests';

vi.mock('@/platform/permissions', () => ({ request: async () => 'granted' }));

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  return () => vi.useRealTimers();
});

test('a trip through the system’s dialog is told from the person leaving', async () => {
  const { getState } = startTestStore();
  expect(checkRequestingPermissions('background')).toBe(false);

  expect(await requestPermission('android.permission.CAMERA')).toBe('granted');
  vi.setSystemTime(59_999);
  expect(checkRequestingPermissions('background')).toBe(true);
  expect(checkRequestingPermissions('active')).toBe(false);
  expect(getState().App).not.toHaveProperty('requestingPermissions');

  await requestPermission('android.permission.CAMERA');
  vi.setSystemTime(120_000);
  expect(checkRequestingPermissions('background')).toBe(false);
});

const ready = {
  androidPhoneLocationEnabled: true,
  androidAppLocationEnabled: true,
  androidScanAndConnectEnabled: true,
  iosBluetoothPeripheralEnabled: true,
};

test.each([
  ['locationRequired', {}, 'on', false, 'bluetooth'],
  ['locationRequired', {}, 'off', true, 'bluetooth'],
  ['locationRequired', { androidPhoneLocationEnabled: false }, 'off', true, 'location'],
  ['locationRequired', { androidScanAndConnectEnabled: false }, 'on', false, 'bluetooth'],
  ['scanAndConnectRequired', { androidScanAndConnectEnabled: false }, 'on', true, 'scanAndConnect'],
  ['scanAndConnectRequired', { androidAppLocationEnabled: false }, 'on', false, 'bluetooth'],
  ['bluetoothRequired', { iosBluetoothPeripheralEnabled: false }, 'on', true, 'bluetooth'],
] as const)('with %s, %o and Bluetooth %s', (need, missing, btState, permissionRequired, permission) => {
  Object.assign(phoneModel, {
    locationRequired: false,
    scanAndConnectRequired: false,
    bluetoothRequired: false,
  });
  phoneModel[need] = true;
  expect(getMissingPermission({ ...ready, ...missing }, btState)).toEqual({ permissionRequired, permission });
});
