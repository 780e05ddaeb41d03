/** What a phone can tell about itself and the app on it. */
export interface PhoneReadings {
  /** Stays the same as long as the app is installed. */
  getUniqueId(): Promise<string>;
  getDeviceId(): string;
  getVersion(): string;
  getSystemVersion(): string;
  getDeviceName(): Promise<string>;
  getModel(): string;
  isTablet(): boolean;
  getBrand(): string;
  getManufacturer(): Promise<string>;
  getSystemName(): string;
  getBuildNumber(): string;
  /** In ms. */
  getFirstInstallTime(): Promise<number>;
}

export interface PhoneInformation {
  /** A browser offers only some. */
  readings: Partial<PhoneReadings>;
  /** Whether the phone's location service is on; the app's permission is another matter. */
  isLocationEnabled(): Promise<boolean>;
  /** Only Android has a page for it. */
  openLocationSettings(): Promise<void>;
}
