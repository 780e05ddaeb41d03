import { shallowEqual } from 'react-redux';
import { settings } from '@/base/catalogue/settings';
import type { Fields } from '@/devices/protocol/types';
import { useAppSelector } from '@/state/access/hooks';
import { deviceSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';

interface Values {
  flag: boolean;
  number: number | undefined;
  text: string | undefined;
}

/** An appliance's own settings, by the names under which it is told them. */
export type ApplianceSettings = {
  [Name in keyof typeof settings]: Values[(typeof settings)[Name]['value']];
} & {
  /** An appliance has two of these, which are set as one. */
  haptic: boolean;
};

export type SettingName = keyof ApplianceSettings;
export type SwitchName = {
  [Name in SettingName]: ApplianceSettings[Name] extends boolean ? Name : never;
}[SettingName];

/** What the appliance reports of them. It counts its flags, so they are compared as what they mean. */
export function readSettings(device: DeviceRecord = {}): ApplianceSettings {
  const reported = Object.entries(settings).map(([name, { value, group }]) => {
    const told = (device[group] as Fields | undefined)?.[name];
    return [name, value === 'flag' ? Boolean(told) : told];
  });
  const { haptic } = device;
  return { ...Object.fromEntries(reported), haptic: Boolean(haptic?.vibration && haptic.sound) };
}

/** Draws the view again only when a setting changes, and not with each report. */
export const useReportedSettings = (deviceId: string): ApplianceSettings =>
  useAppSelector((state) => readSettings(deviceSelector(state, { deviceId })), shallowEqual);
