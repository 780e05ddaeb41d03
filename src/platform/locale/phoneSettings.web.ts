import { onPhoneEvent } from '@/platform/phoneWorld';
import type { PhoneSettings } from './types';

/**
 * Language that was chosen in the settings of the simulated phone. Undefined while the browser's own language applies.
 */
let chosen: { languageTag: string; regionCode?: string } | undefined;
let reportChange = () => {};
// Report the simulated phone's language as a change, because it arrives shortly after the app has started.
onPhoneEvent('language', (settings) => {
  chosen = settings;
  reportChange();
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
    reportChange = listener;
  },
};
