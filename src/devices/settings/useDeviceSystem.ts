import { useMemo, useSyncExternalStore } from 'react';
import { CavityLightMode } from '@/base/catalogue/ovenCodes';
import { i18n } from '@/i18n/i18n';
import { useTranslation } from '@/i18n/useTranslation';
import { useReportedSettings } from './applianceSettings';
import { getSettingChanges, getShown } from './settingChanges';

const { Off, On, Auto } = CavityLightMode;
const nextLightMode: Readonly<Record<number, number | undefined>> = { [Auto]: Off, [Off]: On, [On]: Auto };

/** Eastern time, for an appliance that was told none. */
const USUAL_TIME_ZONE = -5;

/** An appliance's settings as its controls show them, and the functions that those call. */
export function useDeviceSystem(deviceId: string) {
  const changes = getSettingChanges(deviceId);
  const own = useSyncExternalStore(changes.subscribe, changes.getSnapshot, changes.getSnapshot);
  const reported = useReportedSettings(deviceId);
  const shown = getShown(reported, own);

  const functions = useMemo(() => {
    const flip =
      (name: 'mute' | 'haptic' | 'voice_notification' | 'use_24hour_notation' | 'auto_dst') => () =>
        changes.change(name, (isOn) => !isOn);
    return {
      toggleMute: flip('mute'),
      toggleHaptic: flip('haptic'),
      toggleVoiceNotification: flip('voice_notification'),
      toggleUse24HourTimeNotation: flip('use_24hour_notation'),
      toggleAutoDst: flip('auto_dst'),
      toggleCavityLightMode: () =>
        changes.change('cavity_light_mode', (mode) => nextLightMode[mode ?? On] ?? Auto),
      tempUnitOnChange: (tempUnit: number) => changes.set('temp_unit', tempUnit),
      toggleTimeZone: (timeZone: number) => changes.set('timezone', timeZone),
      languageOnChange: (language: string) => changes.set('language', language),
      setVolume: (volume: number) => changes.set('volume', volume),
      setBrightness: (brightness: number) => changes.set('brightness', brightness),
    };
  }, [changes]);

  return {
    cavityLightMode: shown.cavity_light_mode,
    mute: shown.mute,
    volume: shown.volume,
    brightness: shown.brightness,
    haptic: shown.haptic,
    voice_notification: shown.voice_notification,
    use24HourTimeNotation: shown.use_24hour_notation,
    autoDst: shown.auto_dst,
    tempUnit: shown.temp_unit,
    timeZone: shown.timezone,
    language: shown.language,
    ...useTimeZoneNames(shown.timezone),
    ...functions,
  };
}

/** Empty for a time zone that has no name here. */
function useTimeZoneNames(timeZone: number | undefined) {
  const { t } = useTranslation();
  const getName = (length: 'short' | 'full') => {
    const key = `timeZoneOffset.${length}.${Math.abs(timeZone || USUAL_TIME_ZONE)}`;
    return i18n.exists(key) ? t(key) : '';
  };
  return { timeZoneShort: getName('short'), timeZoneFull: getName('full') };
}
