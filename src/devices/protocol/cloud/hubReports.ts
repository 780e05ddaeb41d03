import { hubSettings } from '@/base/catalogue/settings';
import { isCompleteList } from '@/cloud/removeNulls';
import { formatStringData } from '../codecs/receivedValues';
import type { Fields } from '../types';
import { asFields, asList, omitEmptyGroups, omitUndefined, pick } from './fields';

/** Groups of the appliance's record, keyed by the part of a hub's report that updates them. */
const GROUP_OF_PART: Record<string, string> = {
  network_info: 'network',
  device_info: 'device',
  user_info: 'user',
  ota_state: 'ota_session',
};

function readProbes(value: unknown): Fields {
  // Ignore a value that isn't a list. An empty list instead would remove all of the hub's probes.
  if (!Array.isArray(value)) return {};
  const probes = asList(value);
  // Don't update the lists of probes if an entry is unreadable: that probe still belongs to the hub.
  if (!isCompleteList(value)) return { probes };
  const addressesOf = (name: string) => probes.filter((probe) => probe[name]).map(({ address }) => address);
  return { probes, registered_list: addressesOf('registered'), docked_list: addressesOf('dock_number') };
}

function readPart(name: string, value: unknown, system: Fields): Fields {
  switch (name) {
    case 'probes':
      return readProbes(value);
    case 'ota':
    case 'config':
    case 'audio':
      return { system: { ...system, [name]: value } };
    case 'system_info':
      return { system: { ...system, ...asFields(value) } };
    default: {
      const group = Object.hasOwn(GROUP_OF_PART, name) ? GROUP_OF_PART[name] : undefined;
      return { [group ?? name]: formatStringData(value) };
    }
  }
}

function processWifiData(data: Fields): Fields {
  let record: Fields = {};
  for (const [name, value] of Object.entries(data)) {
    record = { ...record, ...readPart(name, value, asFields(record.system)) };
  }
  return record;
}

/** Returns the settings in a report, keyed by their group in the appliance's record. */
function readSettings(report: Fields): Record<string, Fields> {
  const found: Record<string, Fields> = {};
  for (const { name, group, part } of hubSettings) {
    found[group] = { ...found[group], ...pick(asFields(report[part]), [name]) };
  }
  return found;
}

function handleV2Payload(message: Fields): Fields {
  const { system, device, ...record } = processWifiData(asFields(message.data));
  const { config, ota, audio, battery } = asFields(system);
  const { shutdown_time } = asFields(config);
  const update = asFields(ota);
  const settings = readSettings(asFields(system));
  return omitUndefined({
    ...record,
    ...omitEmptyGroups({
      ...settings,
      device: { ...asFields(device), ...settings.device },
      last_ota_attempt: {
        timestamp: update.last_ota_attempt,
        ota_status: update.last_ota_status,
        targeted_version: update.previous_version,
      },
      system: { has_new_update: update.has_new_update, shutdown_time, ...settings.system },
      audio: asFields(audio),
    }),
    ...omitUndefined({ battery }),
    time_stamp: message.time_stamp,
  });
}

const SESSION_EVENTS = ['cooking-state', 'warning', 'session'];

function handleV2EvtPayload(message: Fields, event: string): Fields {
  const data = asFields(message.data);
  const isAlert =
    (event === 'session' || event === 'system') && (data.operating_warning || data.system_alert);
  const record = SESSION_EVENTS.includes(event) ? omitEmptyGroups({ session: data }) : processWifiData(data);
  return omitUndefined({
    ...record,
    globalError: isAlert ? data : undefined,
    time_stamp: message.time_stamp,
  });
}

/**
 * Decodes a hub's message. `topicGroup` is the group in its topic, for example "evt" for events. `event` is the topic's
 * last level.
 */
export function processV2Payload(message: Fields, topicGroup: string, event: string): Fields {
  const connected = { is_wifi_connected: 1, is_defer_wifi_onboard: false };
  if (topicGroup === 'dt' || topicGroup === 'cmd') return { ...connected, ...handleV2Payload(message) };
  return topicGroup === 'evt' ? { ...connected, ...handleV2EvtPayload(message, event) } : connected;
}
