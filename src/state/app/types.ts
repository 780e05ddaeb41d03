import type { ThemeType } from '@/ui/design/tokens/names';

/** Information about the phone and this installation. Values that the phone doesn't offer are undefined. */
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

export interface PhoneNotificationSettings {
  criticalAlert?: boolean;
  [setting: string]: unknown;
}

/** The last chosen unit for each kind of measurement, keyed by setting. */
export type MeasurementPreference = Record<string, string>;

export interface AppSliceState {
  notificationEnabled: boolean;
  /** Undefined until notifications were first checked. */
  notificationSettings?: PhoneNotificationSettings;
  /** Results of the last permission requests. Empty before the first request. */
  androidLocationPermission: string;
  androidBluetoothScanPermission: string;
  androidBluetoothConnectPermission: string;
  /** Whether each requirement of Bluetooth is met. Also true if this phone's system doesn't have the requirement. */
  androidPhoneLocationEnabled: boolean;
  androidAppLocationEnabled: boolean;
  androidScanAndConnectEnabled: boolean;
  iosBluetoothPeripheralEnabled: boolean;
  logoutCounter: number;
  showTabbar: boolean;
  waitingForConnection: boolean;
  deviceInfo: PhoneInfo;
  theme: ThemeType;
  /** When the open permission dialog was requested, in ms. The dialog puts the app in the background. */
  requestingPermissions?: number;
  /** Whether the phone's clock differs too much from the cloud's. */
  hasTimeDrift: boolean;
  measurementPreference: MeasurementPreference;
}
