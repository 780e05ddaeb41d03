import { useCallback, useState, useSyncExternalStore } from 'react';
import type { Setting } from './Setting';
import { countryCodeSetting, temperatureUnitSetting } from './settings';

/**
 * Renders the view again when the setting changes. Always read the fields of the returned object during rendering: the
 * object itself stays the same.
 */
export function useSetting<Data>(setting: Setting<Data>): Setting<Data> {
  const [followed] = useState(setting);
  const subscribe = useCallback(
    (listener: () => void) => {
      const subscription = followed.onChange(listener);
      return () => subscription.remove();
    },
    [followed],
  );
  useSyncExternalStore(subscribe, () => followed.settingValue);
  return followed;
}

export function useCountryCodeSetting() {
  return useSetting(countryCodeSetting);
}

export function useTemperatureUnitSetting() {
  return useSetting(temperatureUnitSetting);
}
