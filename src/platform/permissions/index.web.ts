import { readPhoneWorld, tellPhoneWorld } from '@/platform/phoneWorld';
import type { Permission, PermissionStatus, Permissions } from './types';

async function answerTo(name: string): Promise<PermissionStatus> {
  const answers = await readPhoneWorld('permissions');
  return answers?.[name] ?? 'granted';
}

/** "android.permission.BLUETOOTH_SCAN" is "bluetooth_scan" in the phone's world. */
const answerToPermission = (permission: Permission) => answerTo(permission.replace(/.*\./, '').toLowerCase());

const answerToNotifications = async () => ({ status: await answerTo('notifications'), settings: {} });

export const { check, request, checkNotifications, requestNotifications, openSettings }: Permissions = {
  check: answerToPermission,
  request: answerToPermission,
  checkNotifications: answerToNotifications,
  requestNotifications: answerToNotifications,
  openSettings: async () => tellPhoneWorld('settings', {}),
};
