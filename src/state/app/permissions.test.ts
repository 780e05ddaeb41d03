import { beforeEach, expect, test, vi } from 'vitest';
import type { PermissionStatus } from '@/platform/permissions/types';
import { phoneModel } from '@/platform/phoneModel';
import { startTestStore } from '@/testing/testStore';
import { getMissingBluetoothPermission } from './bluetoothRequirements';
import { checkRequestingPermissions, requestPermission } from './permissionRequests';

const request = vi.hoisted(() => vi.fn<() => Promise<PermissionStatus>>());
vi.mock('@/platform/permissions', () => ({ request }));

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  return () => vi.useRealTimers();
});

test('an open permission dialog doesn’t count as leaving the app', async () => {
  const { getState } = startTestStore();
  expect(checkRequestingPermissions('background')).toBe(false);

  const dialog = Promise.withResolvers<PermissionStatus>();
  request.mockReturnValue(dialog.promise);
  const answer = requestPermission('android.permission.CAMERA');
  vi.setSystemTime(59_999);
  expect(checkRequestingPermissions('background')).toBe(true);
  dialog.resolve('granted');
  expect(await answer).toBe('granted');
  expect(checkRequestingPermissions('active')).toBe(false);
  expect(getState().App).not.toHaveProperty('requestingPermissions');

  // The user leaves the app more than a minute after the request.
  request.mockReturnValue(new Promise(() => {}));
  requestPermission('android.permission.CAMERA');
  vi.setSystemTime(120_000);
  expect(checkRequestingPermissions('background')).toBe(false);
});

test('a user who goes to the phone’s settings after a refusal has left the app', async () => {
  startTestStore();
  request.mockResolvedValue('blocked');
  await requestPermission('android.permission.CAMERA');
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
] as const)(
  'the missing permission with %s, %o and Bluetooth %s',
  (requirement, missing, btState, permissionRequired, permission) => {
    Object.assign(phoneModel, {
      locationRequired: false,
      scanAndConnectRequired: false,
      bluetoothRequired: false,
    });
    phoneModel[requirement] = true;
    expect(getMissingBluetoothPermission({ ...ready, ...missing }, btState)).toEqual({
      permissionRequired,
      permission,
    });
  },
);
