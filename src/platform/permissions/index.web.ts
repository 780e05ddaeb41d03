import { getSimulatorValue, sendToSimulator } from '@/platform/phoneWorld';
import type { Permission, PermissionStatus, Permissions } from './types';

async function getStatus(name: string): Promise<PermissionStatus> {
  const statuses = await getSimulatorValue('permissions');
  return statuses?.[name] ?? 'granted';
}

/**
 * Asks the simulator for the user's response. The simulator uses short names: "bluetooth_scan" for
 * "android.permission.BLUETOOTH_SCAN".
 */
const getPermissionStatus = (permission: Permission) =>
  getStatus(permission.replace(/.*\./, '').toLowerCase());

const getNotificationStatus = async () => ({ status: await getStatus('notifications'), settings: {} });

export const { check, request, checkNotifications, requestNotifications, openSettings }: Permissions = {
  check: getPermissionStatus,
  request: getPermissionStatus,
  checkNotifications: getNotificationStatus,
  requestNotifications: getNotificationStatus,
  openSettings: async () => sendToSimulator('settings', {}),
};
