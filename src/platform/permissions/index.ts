import {
  checkNotifications as checkNotificationPermission,
  check as checkPermission,
  openSettings as openPhoneSettings,
  requestNotifications as requestNotificationPermission,
  request as requestPermission,
} from 'react-native-permissions';
import type { Permissions } from './types';

export const { check, request, checkNotifications, requestNotifications, openSettings }: Permissions = {
  check: checkPermission,
  request: (permission) => requestPermission(permission),
  checkNotifications: checkNotificationPermission,
  requestNotifications: (options) => requestNotificationPermission(options),
  openSettings: () => openPhoneSettings(),
};
