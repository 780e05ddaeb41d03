import type { CharacteristicRow } from './characteristics';
import { DataTypeEnum } from './dataTypes';

interface Kept {
  /** The group of the appliance's record that has it. Cookers and ovens are told it by this name, too. */
  group: 'system' | 'audio' | 'display' | 'device' | 'developer';
  /** Only for settings of hubs. */
  hub?: {
    /** The part of its messages through the cloud. */
    part: 'config' | 'audio' | 'ota';
    /** Nothing where Bluetooth has no value for it. */
    bluetooth: CharacteristicRow | undefined;
    /** Not asked for with the others when Bluetooth has connected a hub: each such value takes its time. */
    isReadApart?: boolean;
  };
}

interface Setting extends Kept {
  /** What its control shows. Appliances count their flags. */
  value: 'flag' | 'number' | 'text';
}

const { String: text, Boolean: flag, UnsignedChar: byte, SignedInt16, UnsignedInt32 } = DataTypeEnum;
const open = ['read', 'write', 'notify'] as const;

/** What people set on appliances: `useDeviceSystem` shows and changes each by its name. */
export const settings = {
  /** One of `CavityLightMode`. */
  cavity_light_mode: { value: 'number', group: 'system' },
  use_24hour_notation: { value: 'flag', group: 'system' },
  auto_dst: { value: 'flag', group: 'system' },
  /** Hours from Greenwich. */
  timezone: { value: 'number', group: 'system' },
  temp_unit: {
    value: 'number',
    group: 'system',
    hub: { part: 'config', bluetooth: ['FFC0', byte, ...open], isReadApart: true },
  },
  /** Hubs take it by a command of its own over Bluetooth. */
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

/** What is kept in the same way, and set otherwise. */
const others = {
  device_name: {
    group: 'device',
    hub: { part: 'config', bluetooth: ['FF81', text, 'read', 'write'], isReadApart: true },
  },
  dt_update_interval: {
    group: 'developer',
    hub: { part: 'config', bluetooth: ['FFC1', UnsignedInt32, ...open], isReadApart: true },
  },
  weight_unit: { group: 'system', hub: { part: 'config', bluetooth: undefined } },
  ota_server_url: { group: 'system', hub: { part: 'ota', bluetooth: undefined } },
} satisfies Record<string, Kept>;

export const allSettings = Object.entries<Kept>({ ...settings, ...others }).map(([name, setting]) => ({
  name,
  ...setting,
}));

export const hubSettings = allSettings.flatMap(({ hub, ...setting }) =>
  hub ? [{ ...setting, ...hub }] : [],
);
