import { getCalendars, getLocales } from 'expo-localization';
import type { PhoneSettings } from './types';

export const phoneSettings: PhoneSettings = {
  getPhoneLocale: () => getLocales()[0],
  getTimeZone: () => getCalendars()[0].timeZone ?? new Intl.DateTimeFormat().resolvedOptions().timeZone,
};
