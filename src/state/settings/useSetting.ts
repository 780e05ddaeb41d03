import { useCallback, useState, useSyncExternalStore } from 'react';
import type { Setting } from './Setting';
import { countryCodeSetting, temperatureUnitSetting } from './settings';

/** Draws the view again on each change; read the setting's members while drawing, as the setting itself stays the same. */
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
