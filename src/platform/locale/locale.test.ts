import { expect, test, vi } from 'vitest';
import type { PhoneLocale } from './types';

const phone = vi.hoisted(() => ({ locale: {} as PhoneLocale, timeZone: 'UTC' }));
vi.mock('./phoneSettings', () => ({
  phoneSettings: { getPhoneLocale: () => phone.locale, getTimeZone: () => phone.timeZone },
}));

/** Sets the phone's locale. Browsers report no measurement system. */
function setPhone(
  languageTag: string,
  regionCode: string | null,
  measurementSystem: PhoneLocale['measurementSystem'] = null,
) {
  const [languageCode = '', languageRegionCode = null] = languageTag.split('-');
  phone.locale = {
    languageTag,
    languageCode,
    languageRegionCode,
    regionCode,
    measurementSystem,
    temperatureUnit: null,
  };
}

async function startService() {
  vi.resetModules();
  return (await import('./index')).localeService;
}

test.each([
  ['en-US', 'US', 'us', 'en', 'en', 'US', 'us', 'fahrenheit'],
  ['en', null, undefined, 'en', 'en', 'US', 'us', 'fahrenheit'],
  ['en-GB', 'GB', 'uk', 'en', 'en', 'GB', 'metric', 'celsius'],
  ['fr-CA', 'CA', 'metric', 'fr-CA', 'fr-CA', 'US', 'metric', 'celsius'],
  ['fr-FR', 'FR', 'metric', 'fr', 'en', 'US', 'metric', 'celsius'],
  ['de', null, undefined, 'de', 'en', 'US', 'metric', 'celsius'],
] as const)(
  "the phone's settings %s in %s (%s)",
  async (tag, region, system, language, supported, regionCode, measures, unit) => {
    setPhone(tag, region, system);
    const service = await startService();
    expect(service.i18nLanguageDetector.detect()).toBe(language);
    expect(service.getSupportedLanguage()).toBe(supported);
    expect(service.getSupportedRegionCode()).toBe(regionCode);
    expect(service.getMeasurementSystem()).toBe(measures);
    expect(service.getTemperatureUnit()).toBe(unit);
  },
);

test('a change of the phone’s language is reported when the app checks for it', async () => {
  setPhone('en-CA', 'CA');
  const service = await startService();
  const listener = vi.fn();
  const subscription = service.onLanguageChange(listener);

  setPhone('fr-CA', 'CA');
  expect(service.getSupportedLanguage()).toBe('en');
  service.checkLanguageChange();
  service.checkLanguageChange();
  expect(listener.mock.calls).toEqual([['fr-CA']]);
  expect(service.getSupportedLanguage()).toBe('fr-CA');

  subscription.remove();
  setPhone('en-CA', 'CA');
  service.checkLanguageChange();
  expect(listener).toHaveBeenCalledTimes(1);
});

test('a phone has left its first time zone once the local time is different', async () => {
  vi.stubEnv('TZ', 'America/New_York');
  phone.timeZone = 'America/New_York';
  const service = await startService();
  const now = Date.UTC(2026, 11, 25, 15);
  const travel = (timeZone: string) => {
    phone.timeZone = timeZone;
    return service.hasLeftTimeZone(now);
  };
  const zones = ['America/New_York', 'America/Toronto', 'Europe/Paris', 'Moon/Tranquility'];
  expect(zones.map(travel)).toEqual([false, false, true, true]);
  vi.unstubAllEnvs();
});
