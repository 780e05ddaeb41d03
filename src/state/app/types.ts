import type { ThemeType } from '@/ui/design/tokens/names';

/** What the phone tells about itself and this installation. A reading that the phone does not offer is absent. */
export interface PhoneInfo {
  UNIQUE_ID?: string;
  DEVICE_ID?: string;
  APP_VERSION?: string;
  SYSTEM_VERSION?: string;
  DEVICE_NAME?: string;
  MODEL?: string;
  IS_TABLET?: boolean;
  BRAND?: string;
  MANUFACTURER?: string;
  SYSTEM_NAME?: string;
  BUILD_NUMBER?: string;
  FIRST_INSTALL_TIME?: number;
}

/** As the phone reports them beside the notification permission. */
export interface PhoneNotificationSettings {
  criticalAlert?: boolean;
  [setting: string]: unknown;
}

/** The unit last chosen for each kind of measurement, by the kind's settings key. */
export type MeasurementPreference = Record<string, string>;

export interface AppSliceState {
  notificationEnabled: boolean;
  /** Absent until notifications were first checked. */
  notificationSettings?: PhoneNotificationSettings;
  /** The answers to the last permission requests; empty before the first. */
  androidLocationPermission: string;
  androidBluetoothScanPermission: string;
  androidBluetoothConnectPermission: string;
  /** What Bluetooth needs; also true where the phone's system does not ask for it. */
  androidPhoneLocationEnabled: boolean;
  androidAppLocationEnabled: boolean;
  androidScanAndConnectEnabled: boolean;
  iosBluetoothPeripheralEnabled: boolean;
  logoutCounter: number;
  showTabbar: boolean;
  waitingForConnection: boolean;
  deviceInfo: PhoneInfo;
  theme: ThemeType;
  /** When the app last asked for a permission, in ms: the phone's dialog puts the app in the background. */
  requestingPermissions?: number;
  /** The phone's clock is too far from the cloud's. */
  hasTimeDrift: boolean;
  measurementPreference: MeasurementPreference;
}
