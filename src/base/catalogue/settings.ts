import type { CharacteristicRow } from './characteristics';
import { DataTypeEnum } from './dataTypes';

interface SettingLocation {
  /** Group that contains the value, both in the appliance's record and in commands to cookers and ovens. */
  group: 'system' | 'audio' | 'display' | 'device' | 'developer';
  /** Undefined for settings that hubs don't have. */
  hub?: {
    /** Section of the hub's cloud messages that has the value. */
    part: 'config' | 'audio' | 'ota';
    /** Undefined if no Bluetooth characteristic has the value. */
    bluetooth: CharacteristicRow | undefined;
    /**
     * Whether to skip the value when the app reads a hub's settings after connecting over Bluetooth. Reading each value
     * takes time.
     */
    isSkippedAfterConnecting?: boolean;
  };
}

interface Setting extends SettingLocation {
  /** Type of the value in the app. Appliances report flags as numbers. */
  value: 'flag' | 'number' | 'text';
}

const { String: text, Boolean: flag, UnsignedChar: byte, SignedInt16, UnsignedInt32 } = DataTypeEnum;
const open = ['read', 'write', 'notify'] as const;

/** Settings that users can change. `useDeviceSystem` reads and changes them by name. */
export const settings = {
  /** One of `CavityLightMode`. */
  cavity_light_mode: { value: 'number', group: 'system' },
  use_24hour_notation: { value: 'flag', group: 'system' },
  auto_dst: { value: 'flag', group: 'system' },
  /** Offset from UTC in hours. */
  timezone: { value: 'number', group: 'system' },
  temp_unit: {
    value: 'number',
    group: 'system',
    hub: { part: 'config', bluetooth: ['FFC0', byte, ...open], isSkippedAfterConnecting: true },
  },
  /** Not a Bluetooth characteristic: hubs have a separate Bluetooth command for the language. */
  language: { value: 'text', group: 'system', hub: { part: 'config', bluetooth: undefined } },
  mute: {
    value: 'flag',
    group: 'audio',
    hub: { part: 'audio', bluetooth: ['F054', flag, ...open] },
  },
  /** 0 to 100. */
  volume: {
    value: 'number',
    group: 'audio',
    hub: { part: 'audio', bluetooth: ['F055', SignedInt16, ...open] },
  },
  voice_notification: { value: 'flag', group: 'audio' },
  /** 0 to 100. */
  brightness: { value: 'number', group: 'display' },
} as const satisfies Record<string, Setting>;

/** Values that are stored like settings but changed in other ways. */
const others = {
  device_name: {
    group: 'device',
    hub: { part: 'config', bluetooth: ['FF81', text, 'read', 'write'], isSkippedAfterConnecting: true },
  },
  dt_update_interval: {
    group: 'developer',
    hub: { part: 'config', bluetooth: ['FFC1', UnsignedInt32, ...open], isSkippedAfterConnecting: true },
  },
  weight_unit: { group: 'system', hub: { part: 'config', bluetooth: undefined } },
  ota_server_url: { group: 'system', hub: { part: 'ota', bluetooth: undefined } },
} satisfies Record<string, SettingLocation>;

export const allSettings = Object.entries<SettingLocation>({ ...settings, ...others }).map(
  ([name, setting]) => ({
    name,
    ...setting,
  }),
);

export const hubSettings = allSettings.flatMap(({ hub, ...setting }) =>
  hub ? [{ ...setting, ...hub }] : [],
);
