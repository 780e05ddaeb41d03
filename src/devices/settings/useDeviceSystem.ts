import { useMemo, useSyncExternalStore } from 'react';
import { CavityLightMode } from '@/base/catalogue/ovenCodes';
import { i18n } from '@/i18n/i18n';
import { useReportedSettings } from './applianceSettings';
import { getSettingChanges, getShownSettings } from './settingChanges';

const { Off, On, Auto } = CavityLightMode;
const nextLightMode: Readonly<Record<number, number | undefined>> = { [Auto]: Off, [Off]: On, [On]: Auto };

/** Default time zone of appliances, in hours from UTC: Eastern Standard Time. */
const USUAL_TIME_ZONE = -5;

/**
 * Returns the settings of an appliance as its controls show them, with `set` and `flip` to change them. Some older
 * settings also have a second name and their own function. Don't add these for new settings.
 */
export function useDeviceSystem(deviceId: string) {
  const changes = getSettingChanges(deviceId);
  const own = useSyncExternalStore(changes.subscribe, changes.getSnapshot, changes.getSnapshot);
  const reported = useReportedSettings(deviceId);
  const shown = getShownSettings(reported, own);

  const functions = useMemo(() => {
    const { set, flip } = changes;
    return {
      set,
      flip,
      toggleMute: () => flip('mute'),
      toggleHaptic: () => flip('haptic'),
      toggleVoiceNotification: () => flip('voice_notification'),
      toggleUse24HourTimeNotation: () => flip('use_24hour_notation'),
      toggleAutoDst: () => flip('auto_dst'),
      toggleCavityLightMode: () =>
        changes.change('cavity_light_mode', (mode) => nextLightMode[mode ?? On] ?? Auto),
      tempUnitOnChange: (tempUnit: number) => set('temp_unit', tempUnit),
      toggleTimeZone: (timeZone: number) => set('timezone', timeZone),
      languageOnChange: (language: string) => set('language', language),
    };
  }, [changes]);

  return {
    ...shown,
    cavityLightMode: shown.cavity_light_mode,
    use24HourTimeNotation: shown.use_24hour_notation,
    autoDst: shown.auto_dst,
    tempUnit: shown.temp_unit,
    timeZone: shown.timezone,
    timeZoneShort: getTimeZoneName('short', shown.timezone),
    timeZoneFull: getTimeZoneName('full', shown.timezone),
    ...functions,
  };
}

/** Returns the name of a time zone, given in hours from UTC. Empty if the time zone has no name here. */
export function getTimeZoneName(length: 'short' | 'full', timeZone: number | undefined): string {
  // Replace the dot, which would refer to a nested text in this key.
  const hours = `${Math.abs(timeZone || USUAL_TIME_ZONE)}`.replace('.', '_');
  const key = `timeZoneOffset.${length}.${hours}` as const;
  return i18n.exists(key) ? i18n.t(key) : '';
}
