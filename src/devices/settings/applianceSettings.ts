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

/** Settings of an appliance, with the names that its commands use. */
export type ApplianceSettings = {
  [Name in keyof typeof settings]: Values[(typeof settings)[Name]['value']];
} & {
  /** Whether both the sound and the vibration are on. The appliance has two settings for them. */
  haptic: boolean;
};

export type SettingName = keyof ApplianceSettings;
export type SwitchSettingName = {
  [Name in SettingName]: ApplianceSettings[Name] extends boolean ? Name : never;
}[SettingName];

/** Returns the settings that the appliance has reported. Flags are reported as numbers and converted to booleans. */
export function readSettings(device: DeviceRecord = {}): ApplianceSettings {
  const reported = Object.entries(settings).map(([name, { value, group }]) => {
    const reportedValue = (device[group] as Fields | undefined)?.[name];
    return [name, value === 'flag' ? Boolean(reportedValue) : reportedValue];
  });
  const { haptic } = device;
  return { ...Object.fromEntries(reported), haptic: Boolean(haptic?.vibration && haptic.sound) };
}

/**
 * Returns the settings that the appliance has reported. Re-renders the view only when one of them changes, not with
 * each report.
 */
export const useReportedSettings = (deviceId: string): ApplianceSettings =>
  useAppSelector((state) => readSettings(deviceSelector(state, { deviceId })), shallowEqual);
