export interface PhoneProperties {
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
  /** Returns the time in ms since the epoch. */
  getFirstInstallTime(): Promise<number>;
}

export interface PhoneInformation {
  /** Browsers only have some of the functions. */
  properties: Partial<PhoneProperties>;
  /** Whether the phone's location service is on. The app's permission is separate. */
  isLocationEnabled(): Promise<boolean>;
  /** Opens the phone's settings for its location service. Does nothing on iPhones and in browsers. */
  openLocationSettings(): Promise<void>;
}
