import { shallowEqual } from 'react-redux';
import { useAppSelector } from '@/state/access/hooks';
import { deviceSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';

/** An appliance's own settings, by the names under which it is told them. */
export interface ApplianceSettings {
  /** One of `CavityLightMode`. */
  cavity_light_mode: number | undefined;
  mute: boolean;
  /** 0 to 100. */
  volume: number | undefined;
  /** An appliance has two of these, which are set as one. */
  haptic: boolean;
  voice_notification: boolean;
  use_24hour_notation: boolean;
  auto_dst: boolean;
  temp_unit: number | undefined;
  /** Hours from Greenwich. */
  timezone: number | undefined;
  language: string | undefined;
  /** 0 to 100. */
  brightness: number | undefined;
}

export type SettingName = keyof ApplianceSettings;
export type SwitchName = {
  [Name in SettingName]: ApplianceSettings[Name] extends boolean ? Name : never;
}[SettingName];

/** With which command an appliance is told each. */
export const settingCommands: Readonly<
  Record<Exclude<SettingName, 'haptic'>, 'system' | 'audio' | 'display'>
> = {
  cavity_light_mode: 'system',
  mute: 'audio',
  volume: 'audio',
  voice_notification: 'audio',
  use_24hour_notation: 'system',
  auto_dst: 'system',
  temp_unit: 'system',
  timezone: 'system',
  language: 'system',
  brightness: 'display',
};

/** What the appliance reports of them. It counts its flags, so they are compared as what they mean. */
export function readSettings({ system, audio, haptic, display }: DeviceRecord = {}): ApplianceSettings {
  return {
    cavity_light_mode: system?.cavity_light_mode,
    mute: Boolean(audio?.mute),
    volume: audio?.volume,
    haptic: Boolean(haptic?.vibration && haptic.sound),
    voice_notification: Boolean(audio?.voice_notification),
    use_24hour_notation: Boolean(system?.use_24hour_notation),
    auto_dst: Boolean(system?.auto_dst),
    temp_unit: system?.temp_unit,
    timezone: system?.timezone,
    language: system?.language,
    brightness: display?.brightness,
  };
}

/** Draws the view again only when a setting changes, and not with each report. */
export const useReportedSettings = (deviceId: string): ApplianceSettings =>
  useAppSelector((state) => readSettings(deviceSelector(state, { deviceId })), shallowEqual);
