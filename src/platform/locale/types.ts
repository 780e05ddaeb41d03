/** Settings of the phone or the browser. Browsers only report a language, and sometimes its country. */
export interface PhoneLocale {
  languageTag: string;
  languageCode: string | null;
  /** Country of the language, for example "CA" for Canadian French, wherever the phone is. */
  languageRegionCode: string | null;
  regionCode: string | null;
  measurementSystem: 'metric' | 'us' | 'uk' | null;
  temperatureUnit: 'celsius' | 'fahrenheit' | null;
}

export interface PhoneSettings {
  getPhoneLocale(): PhoneLocale;
  getTimeZone(): string;
  /**
   * Calls the listener when the language changes while the app is visible. Undefined on phones, where that can't
   * happen.
   */
  onChange?(listener: () => void): void;
}
