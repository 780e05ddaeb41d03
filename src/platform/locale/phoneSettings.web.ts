import { storage } from '@/platform/keyValue';
import { onPhoneEvent } from '@/platform/phoneWorld';
import type { PhoneEvents } from '@/platform/phoneWorld/types';
import type { PhoneSettings } from './types';

const SIMULATED_SETTINGS = 'locale/simulated';

/**
 * Language and region of the simulated phone. They are stored for the next start, because the app reads the region
 * before the simulator has sent it.
 */
let chosen: PhoneEvents['language'] = JSON.parse(storage.getString(SIMULATED_SETTINGS) ?? '{}');
let reportChange = () => {};
// Report the simulated phone's language as a change, because it arrives shortly after the app has started.
onPhoneEvent('language', (settings) => {
  chosen = settings;
  storage.set(SIMULATED_SETTINGS, JSON.stringify(settings));
  reportChange();
});

export const phoneSettings: PhoneSettings = {
  getPhoneLocale() {
    const languageTag = chosen.languageTag ?? (navigator.language || 'en-US');
    const [languageCode = '', ...details] = languageTag.split('-');
    const region = details.find((part) => /^([a-z]{2}|\d{3})$/i.test(part))?.toUpperCase() ?? null;
    return {
      languageTag,
      languageCode,
      languageRegionCode: region,
      regionCode: chosen.regionCode || region,
      measurementSystem: null,
      temperatureUnit: null,
    };
  },
  getTimeZone: () => new Intl.DateTimeFormat().resolvedOptions().timeZone,
  onChange(listener) {
    reportChange = listener;
  },
};
