/*
 * Creates the settings for the region and the temperature unit. Importing the module has effects:
 * each constructor reads the stored choice, reports the effective value to analytics and, for the
 * unit, passes it to the temperature module.
 */
import { setTemperatureUnit, TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { localeService } from '@/platform/locale';
import { Setting } from './Setting';

/**
 * `getDeviceValue` is passed without its object, so it must work without `this` being the locale
 * service.
 */
export const countryCodeSetting = new Setting<{ label: string }>({
  storageKey: 'region.countryCode',
  userAttributeKey: 'country_code',
  dataMap: { US: { label: 'United States' }, GB: { label: 'United Kingdom' } },
  getDeviceValue: localeService.getSupportedRegionCode,
});

/**
 * The keys of `dataMap` must equal the values that the locale service returns, or `data` is
 * undefined. `onAppValueChange` already runs during construction, so the stored unit applies from
 * the start.
 */
export const temperatureUnitSetting = new Setting<{ symbol: string; tempUnit: TempUnit }>({
  storageKey: 'region.temperatureUnit',
  userAttributeKey: 'temperature_unit',
  dataMap: {
    celsius: { symbol: '°C', tempUnit: TEMP_UNIT.CELSIUS },
    fahrenheit: { symbol: '°F', tempUnit: TEMP_UNIT.FAHRENHEIT },
  },
  getDeviceValue: localeService.getTemperatureUnit,
  onAppValueChange: setTemperatureUnit,
});

/** @public All settings. */
export const settings = { countryCodeSetting, temperatureUnitSetting };
