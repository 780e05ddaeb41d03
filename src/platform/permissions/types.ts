/** The permissions that the app asks for, named as the phones' systems name them. */
export const PERMISSIONS = {
  ANDROID: {
    ACCESS_COARSE_LOCATION: 'android.permission.ACCESS_COARSE_LOCATION',
    ACCESS_FINE_LOCATION: 'android.permission.ACCESS_FINE_LOCATION',
    BLUETOOTH_CONNECT: 'android.permission.BLUETOOTH_CONNECT',
    BLUETOOTH_SCAN: 'android.permission.BLUETOOTH_SCAN',
    CAMERA: 'android.permission.CAMERA',
  },
  IOS: {
    BLUETOOTH: 'ios.permission.BLUETOOTH',
    CAMERA: 'ios.permission.CAMERA',
  },
} as const;

type ValueOf<Table> = Table[keyof Table];
export type Permission = ValueOf<typeof PERMISSIONS.ANDROID> | ValueOf<typeof PERMISSIONS.IOS>;

/**
 * "denied" can still be asked for, "blocked" only be changed in the phone's settings, and "unavailable" doesn't exist
 * on this phone. "limited" is a part of what was asked for.
 */
export type PermissionStatus = 'granted' | 'limited' | 'denied' | 'blocked' | 'unavailable';

export type NotificationOption = 'alert' | 'badge' | 'sound' | 'criticalAlert';

interface NotificationPermission {
  status: PermissionStatus;
  /** Only iOS tells them apart. */
  settings: { [Option in NotificationOption]?: boolean };
}

export interface Permissions {
  check(permission: Permission): Promise<PermissionStatus>;
  /** May show the system's dialog. Go through `state/app/permissionRequests`, which marks that one is open. */
  request(permission: Permission): Promise<PermissionStatus>;
  checkNotifications(): Promise<NotificationPermission>;
  requestNotifications(options: NotificationOption[]): Promise<NotificationPermission>;
  /** Opens the app's page in the phone's settings. */
  openSettings(): Promise<void>;
}
