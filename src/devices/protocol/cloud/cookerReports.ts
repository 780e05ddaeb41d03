import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { isCookerInUse } from '@/base/catalogue/cookerStatus';
import { isRecord } from '@/base/isRecord';
import type { CookerState } from '@/state/device/types';
import type { Fields } from '../types';
import { asFields, omit, omitEmptyGroups, pick } from './fields';

const NETWORK = ['ssid', 'rssi', 'ip', 'bssid'];

/** Returns 0 for each of these fields, because cookers may leave out fields that are 0. */
const zeros = <Name extends string>(...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, 0])) as Record<Name, number>;

const nothingWrong = zeros('operating_error', 'operating_warning', 'lid_status');
const nothingRuns = zeros(
  'operating_state',
  'session_id',
  'gc_link',
  'flip',
  'state_elapsed_time',
  'state_remaining_time',
  'state_progress_percent',
);
const nothingSet = zeros(
  'category',
  'cooking_method',
  'target_temp',
  'cooking_time',
  'delay_time',
  'pres_level',
  'pres_release',
  'temp_level',
  'keep_warm',
  'preheat_enabled',
  'preheat_time',
  'post_sear',
);

/**
 * Adds the fields that a cooker has left out because they are 0. The settings of a cook are only added while there is
 * one. Otherwise the phone keeps the stored settings for the next cook.
 */
function readState(state: CookerState): CookerState {
  const { operating_state: operatingState } = state;
  const hasCook = isCookerInUse(operatingState) || operatingState === OPERATING_STATE.PENDING_COOKING;
  return { ...nothingRuns, ...(hasCook && nothingSet), ...state };
}

/**
 * Functions that convert the groups of a cooker's report, keyed by the group's name. The names of the groups and fields
 * differ from those in the appliance's record.
 */
const readers: Record<string, (report: Fields) => Fields> = {
  device_info: (info) =>
    omitEmptyGroups({
      device: {
        ...omit(info, ['manifest_rev', 'hw_rev', 'sw_rev', ...NETWORK]),
        manifest_version: info.manifest_rev,
        hw_version: info.hw_rev,
        sw_version: info.sw_rev,
      },
      network: pick(info, NETWORK),
    }),
  settings: (settings) =>
    omitEmptyGroups({
      device: pick(settings, ['device_name']),
      display: pick(settings, ['brightness']),
      system: pick(settings, ['ota_server_url', 'temp_unit', 'weight_unit']),
      audio: pick(settings, ['sound_on']),
      user: pick(settings, ['user_id', 'user_name', 'client_id', 'notification']),
    }),
  status: (status) =>
    omitEmptyGroups({
      system: pick(status, ['has_new_update']),
      status: { ...nothingWrong, ...omit(status, ['has_new_update']) },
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
    } else if (name === 'state' && isRecord(value)) {
      const { time_stamp } = report;
      record.set(name, { ...readState(value), ...(!!time_stamp && { time_stamp }) });
    } else {
      record.set(name, value);
    }
  }
  return { is_wifi_connected: 1, is_defer_wifi_onboard: false, ...Object.fromEntries(record) };
}
