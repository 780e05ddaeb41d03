/*
 * Checks how a stored choice, the phone's own value and the tables that depend on the region work
 * together. The settings read the storage when their module loads, so each test loads fresh
 * modules through `startApp`, after the region has been stored. The tests then use the objects it
 * returns, because a setting imported at the top would belong to another set of modules.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { storage } from '@/platform/keyValue';
import { localeService } from '@/platform/locale';

/** Loads the modules as if the app started with this stored region. */
async function startApp(storedRegion?: string) {
  // Without this, a second import would return the settings already created, with the region they
  // read at first.
  vi.resetModules();
  const store = (await import('@/platform/keyValue')).storage;
  // Must happen before the import of the settings, whose constructor reads the stored value.
  if (storedRegion) store.set('region.countryCode', storedRegion);
  return {
    store,
    analytics: await import('@/platform/analytics'),
    unit: await import('@/base/temperatureUnit'),
    ...(await import('./settings')),
    ...(await import('./region')),
    ...(await import('@/state/featureFlags/slice')),
  };
}

// Removes both keys that the tests write, so that `startApp` without a region stands for a start
// before any choice was made.
beforeEach(() => {
  storage.remove('region.countryCode');
  storage.remove('region.temperatureUnit');
});

test('a setting has the phone’s value until the user chooses another', async () => {
  const app = await startApp();
  const userAttributes: string[][] = [];
  // The settings already reported their values while loading, before this sink existed. The list
  // expected at the end shows that those reports still arrive.
  app.analytics.provideAnalyticsSink({
    setUserAttribute: (...attribute) => userAttributes.push(attribute),
    setEndpointAttribute: vi.fn(),
    setCampaign: vi.fn(),
    setScreen: vi.fn(),
    logEvent: vi.fn(),
  });
  const phoneUnit = localeService.getTemperatureUnit();
  // Choosing the unit that the phone doesn't use makes the change visible whatever the phone's
  // unit is.
  const otherUnit = phoneUnit === 'celsius' ? 'fahrenheit' : 'celsius';
  const setting = app.temperatureUnitSetting;
  const listener = vi.fn();
  setting.onChange(listener);
  expect([setting.settingValue, setting.appValue]).toEqual(['device', phoneUnit]);

  setting.setSetting(otherUnit);
  expect(setting.data?.symbol).toBe(otherUnit === 'celsius' ? '°C' : '°F');
  // The setting passes its effective value on to the temperature module, so both must agree.
  expect(app.unit.getShownTemperatureUnit()).toBe(setting.data?.tempUnit);
  expect(app.store.getString('region.temperatureUnit')).toBe(otherUnit);

  // "device" isn't a unit itself: the effective value goes back to the one read from the phone at
  // the start.
  setting.setSetting('device');
  expect(setting.appValue).toBe(phoneUnit);
  // One call for each `setSetting`. Creating the setting doesn't call listeners.
  expect(listener).toHaveBeenCalledTimes(2);
  // The first two entries come from creating the settings, in the order of their declaration, and
  // the last two from the two choices. The attribute holds the effective unit, never "device".
  expect(userAttributes).toEqual([
    ['country_code', localeService.getSupportedRegionCode()],
    ['temperature_unit', phoneUnit],
    ['temperature_unit', otherUnit],
    ['temperature_unit', phoneUnit],
  ]);
});

test('the stored region determines the flags and the entries of tables', async () => {
  const british = await startApp('GB');
  expect(british.countryCodeSetting.data?.label).toBe('United Kingdom');
  expect(british.initialFeatureFlags.find((flag) => flag.name === 'profile')?.enabled).toBe(false);
  expect(british.regionSelect({ GB: false, default: true })).toBe(false);
  // The table has neither an entry for GB nor a default, so nothing can be picked.
  expect(british.regionSelect({ US: 1 })).toBeUndefined();

  // Needs a new start, because the initial flags are read here as a fixed list and not through a
  // function.
  const american = await startApp('US');
  expect(american.initialFeatureFlags.find((flag) => flag.name === 'profile')?.enabled).toBe(true);
  expect(american.regionSelect({ GB: false, default: true })).toBe(true);
});

// "constructor" is a name that every plain object inherits. A simple lookup would find the
// inherited function, while the check for own keys finds nothing and the table falls back to its
// default.
test('an unknown stored value has no data', async () => {
  const app = await startApp('constructor');
  expect(app.countryCodeSetting.appValue).toBe('constructor');
  expect(app.countryCodeSetting.data).toBeUndefined();
  expect(app.regionSelect({ default: 1 })).toBe(1);
});
