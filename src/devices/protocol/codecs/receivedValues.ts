import { allSettings } from '@/base/catalogue/settings';
import type { BluetoothDeviceRecord } from '@/state/bluetooth/types';
import type { DeviceRecord } from '@/state/device/types';
import type { Fields } from '../types';
import { formatProbeArray } from './probeData';
import { parseJSON, parseJSONRecord } from './scalars';
import { BT_PROBE_LIST } from './updateNames';

/** Whether a number in a text can be converted without losing digits. */
const isExact = (text: string) => Math.abs(Number(text)) <= Number.MAX_SAFE_INTEGER;

/** Converts texts that contain a number, because cookers send all numbers as texts. */
export function formatStringData(value: unknown): unknown {
  if (typeof value === 'boolean') return Number(value);
  if (typeof value !== 'string') return value;
  const isNumber = /^\s*([+-]?(\d+\.?\d*|\.\d+)\s*)?$/.test(value) && isExact(value);
  return isNumber ? Number(value) : value;
}

/** Groups with serial numbers, versions and names. Texts like "00123" and "1.10" must not become numbers. */
const GROUPS_OF_TEXTS = new Set(['device', 'user']);

function formatValue(group: string, update: string, value: unknown): unknown {
  const isText = typeof value === 'string' && GROUPS_OF_TEXTS.has(group);
  // There are two exceptions: the generation is a number, and the user ID of a hub without an owner is 0.
  const isNumberAnyway = update === 'generation' || (update === 'user_id' && value === '');
  return isText && !isNumberAnyway ? value : formatStringData(value);
}

interface ReceivedUpdate {
  /** Name of the group in the appliance's record that contains the value. */
  key: string;
  update: string;
  value: unknown;
  /** Whether the value replaces the whole group. */
  replaceKey?: boolean;
}

export function constructDevice({ key, update, value, replaceKey }: ReceivedUpdate): DeviceRecord {
  if (BT_PROBE_LIST.includes(update)) return { [update]: formatProbeArray(value as Fields[]) };
  const formatted = formatValue(key, update, value);
  return { [key]: replaceKey ? formatted : { [update]: formatted } };
}

const updatesOfGroups = {
  state: [
    'elapsed_time',
    'session_id',
    'cooking_time',
    'keep_warm',
    'pres_level',
    'temp_level',
    'pres_release',
    'delay_start',
    'keep_warm_time',
    'gc_link',
  ],
  status: ['operating_error', 'weight', 'lid_status', 'cloud_status'],
  system: ['has_new_update', 'wifi_mode'],
  user: ['user_id', 'user_name', 'cognito_id', 'notification_key'],
  battery: ['battery_status', 'battery_level'],
  audio: ['sound_on'],
  device: ['model_number', 'serial_number', 'manifest_version', 'hw_version', 'generation'],
  ota_session: ['progress_percent'],
};

const groups = new Map<string, string>([
  ...allSettings.map(({ name, group }) => [name, group] as const),
  ...Object.entries(updatesOfGroups).flatMap(([group, updates]) =>
    updates.map((update) => [update, group] as const),
  ),
]);

/** Updates whose value is a whole group of the appliance's record as JSON, with the name of that group. */
const groupsInJSON = new Map([
  ['scanned_network', 'scanned_network'],
  ['network_info', 'network'],
  ['cook', 'state'],
  ['set_cooking_params', 'state'],
  ['current_preset', 'state'],
  ['operating_state', 'state'],
]);

/** Returns what a decoded value changes in the appliance's record. */
export function processBtReceiveData(update: string, value: unknown): BluetoothDeviceRecord {
  // Accept any JSON for the saved network, because nothing depends on its form. An error would also discard the values
  // that are read together with this one.
  if (update === 'saved_network') return { saved_network: parseJSON(String(value)) };
  const groupInJSON = groupsInJSON.get(update);
  if (groupInJSON) return { [groupInJSON]: parseJSONRecord(String(value)) };
  const group = groups.get(update);
  if (!group && !BT_PROBE_LIST.includes(update)) return { [update]: value };
  const device = constructDevice({ key: group ?? update, update, value });
  const cloudStatus = update === 'cloud_status' ? device.status?.cloud_status : undefined;
  return typeof cloudStatus === 'number' ? { ...device, is_wifi_connected: cloudStatus > 0 ? 1 : 0 } : device;
}
