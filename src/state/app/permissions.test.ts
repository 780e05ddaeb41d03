import { beforeEach, expect, test, vi } from 'vitest';
import type { PermissionStatus } from '@/platform/permissions/types';
import { phoneModel } from '@/platform/phoneModel';
import { startTestStore } from '@/testing/testStore';
import { getMissingPermission } from './bluetoothRequirements';
import { checkRequestingPermissions, requestPermission } from './permissionRequests';

const request = vi.hoisted(() => vi.fn<() => Promise<PermissionStatus>>());
vi.mock('@/platform/permissions', () => ({ request }));

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  return () => vi.useRealTimers();
});

test('a trip through the system’s dialog is told from the person leaving', async () => {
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

  // A person who looks at something else meanwhile.
  request.mockReturnValue(new Promise(() => {}));
  requestPermission('android.permission.CAMERA');
  vi.setSystemTime(120_000);
  expect(checkRequestingPermissions('background')).toBe(false);
});

test('a person who is sent to the phone’s settings by a refusal has left the app, and comes back with news', async () => {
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
] as const)('with %s, %o and Bluetooth %s', (need, missing, btState, permissionRequired, permission) => {
  Object.assign(phoneModel, {
    locationRequired: false,
    scanAndConnectRequired: false,
    bluetoothRequired: false,
  });
  phoneModel[need] = true;
  expect(getMissingPermission({ ...ready, ...missing }, btState)).toEqual({ permissionRequired, permission });
});
