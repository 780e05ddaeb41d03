/** What the phone or the browser is set to; a browser tells no more than a language and perhaps its country. */
export interface PhoneLocale {
  languageTag: string;
  languageCode: string | null;
  /** The country of the language: "CA" of Canadian French, wherever the phone is. */
  languageRegionCode: string | null;
  regionCode: string | null;
  measurementSystem: 'metric' | 'us' | 'uk' | null;
  temperatureUnit: 'celsius' | 'fahrenheit' | null;
}

export interface PhoneSettings {
  getPhoneLocale(): PhoneLocale;
  getTimeZone(): string;
  /** Of the language, in front of the app's eyes. On phones it changes only while another app is in front. */
  onChange?(listener: () => void): void;
}
