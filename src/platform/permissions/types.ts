/** The permissions that the app requests, with their names in the phones' systems. */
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
 * Status of a permission.
 * - "limited": only a part of the request was granted.
 * - "denied": the app can request the permission again.
 * - "blocked": only the user can change this, in the phone's settings.
 * - "unavailable": this phone has no such permission.
 */
export type PermissionStatus = 'granted' | 'limited' | 'denied' | 'blocked' | 'unavailable';

export type NotificationOption = 'alert' | 'badge' | 'sound' | 'criticalAlert';

interface NotificationPermission {
  status: PermissionStatus;
  /** Which kinds of notifications the user allows. Only iPhones report this. */
  settings: { [Option in NotificationOption]?: boolean };
}

export interface Permissions {
  check(permission: Permission): Promise<PermissionStatus>;
  /**
   * May show the system's dialog. Call it through `state/app/permissionRequests`, which records that a dialog is open.
   */
  request(permission: Permission): Promise<PermissionStatus>;
  checkNotifications(): Promise<NotificationPermission>;
  requestNotifications(options: NotificationOption[]): Promise<NotificationPermission>;
  /** Opens the app's page in the phone's settings. */
  openSettings(): Promise<void>;
}
