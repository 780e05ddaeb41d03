type Fields = Record<string, unknown>;

/** Version of the stored records that contain appliances. */
export const persistVersion = 1;

const OBSOLETE = new Set([
  'device_info',
  'network_info',
  'system_info',
  'getters',
  'notifiers',
  'subscribers',
  'all',
  'action_to_characteristic',
  'characteristic_to_action',
  'name_to_attribute',
  'command_response',
  'ftp_command_request',
  'system_command_request',
  'thermometer_command_request',
]);

function migrateDevice(device: Fields): Fields {
  const system = device.system_info as Fields | null | undefined;
  const groups = {
    device: device.device_info,
    network: device.network_info,
    audio: system?.audio,
    battery: system?.battery,
  };
  return Object.fromEntries([
    ...Object.entries(device).filter(([key, value]) => !(OBSOLETE.has(key) && value)),
    ...Object.entries(groups).filter(([, value]) => value),
  ]);
}

/**
 * Migrates a stored Bluetooth or Device record to version 1: renames groups of fields, and keys appliances by their id.
 */
export function persistDeviceMigration(stored: Fields): Fields {
  const old = Object.values((stored.uniqueDevices ?? {}) as Record<string, Fields | null>);
  if (old.length === 0) return stored;
  const devices = old.filter((device) => device?.device_id).map((device) => migrateDevice(device as Fields));
  return {
    ...stored,
    uniqueDevices: Object.fromEntries(devices.map((device) => [device.device_id, device])),
  };
}
