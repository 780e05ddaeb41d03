import { isRecord } from '@/base/isRecord';
import type { Fields } from '../types';
import { asFields, groups, omit, pick } from './fields';

const NETWORK = ['ssid', 'rssi', 'ip', 'bssid'];

/** A cooker's groups have other names than the record's, and other members. */
const readers: Record<string, (report: Fields) => Fields> = {
  device_info: (info) =>
    groups({
      device: {
        ...omit(info, ['manifest_rev', 'hw_rev', 'sw_rev', ...NETWORK]),
        manifest_version: info.manifest_rev,
        hw_version: info.hw_rev,
        sw_version: info.sw_rev,
      },
      network: pick(info, NETWORK),
    }),
  settings: (settings) =>
    groups({
      device: pick(settings, ['device_name']),
      display: pick(settings, ['brightness']),
      system: pick(settings, ['ota_server_url', 'temp_unit', 'weight_unit']),
      audio: pick(settings, ['sound_on']),
      user: pick(settings, ['user_id', 'user_name', 'client_id', 'notification']),
    }),
  status: (status) =>
    groups({
      system: pick(status, ['has_new_update']),
      status: omit(status, ['has_new_update']),
    }),
};

export function handleV1Payload(body: unknown): Fields {
  const report = asFields(body);
  const record = new Map<string, unknown>();
  for (const [name, value] of Object.entries(report)) {
    const read = Object.hasOwn(readers, name) ? readers[name] : undefined;
    if (read) {
      for (const [group, fields] of Object.entries(read(asFields(value)))) {
        record.set(group, { ...asFields(record.get(group)), ...asFields(fields) });
      }
    } else if (name === 'state' && report.time_stamp && isRecord(value)) {
      record.set(name, { ...value, time_stamp: report.time_stamp });
    } else {
      record.set(name, value);
    }
  }
  return { is_wifi_connected: 1, is_defer_wifi_onboard: false, ...Object.fromEntries(record) };
}
