import { onPhoneEvent } from '@/platform/phoneWorld';
import type { PhoneSettings } from './types';

/** What the simulated phone's settings say, when somebody changed them there. */
let chosen: { languageTag: string; regionCode?: string } | undefined;
let tell = () => {};
// After a reload they come a moment after the app has begun.
onPhoneEvent('language', (settings) => {
  chosen = settings;
  tell();
});

export const phoneSettings: PhoneSettings = {
  getPhoneLocale() {
    const languageTag = chosen?.languageTag ?? (navigator.language || 'en-US');
    const [languageCode = '', ...details] = languageTag.split('-');
    const region = details.find((part) => /^([a-z]{2}|\d{3})$/i.test(part))?.toUpperCase() ?? null;
    return {
      languageTag,
      languageCode,
      languageRegionCode: region,
      regionCode: chosen?.regionCode || region,
      measurementSystem: null,
      temperatureUnit: null,
    };
  },
  getTimeZone: () => new Intl.DateTimeFormat().resolvedOptions().timeZone,
  onChange(listener) {
    tell = listener;
  },
};
