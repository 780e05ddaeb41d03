import { isRecord } from '@/base/isRecord';
import { workerLog } from '@/base/log';
import { isCompleteList } from '@/cloud/removeNulls';
import type { HubSession } from '@/state/device/cookReports';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import type { CloudCommandStatus, CloudMessage } from '@/state/wifi/types';
import type { Fields, RequestId } from '../types';
import { handleV1Payload } from './cookerReports';
import { asFields } from './fields';
import { processV2Payload } from './hubReports';
import { processV3Payload } from './ovenReports';
import { deviceHasConnected, deviceHasDisconnected, getDeviceIdFromTopic, isV2, isV3 } from './topics';

/** A decoded message from the cloud. */
export interface CloudDeviceUpdate {
  deviceId: string;
  /** Changes to the appliance's record, and reports on its probes. */
  device: DeviceRecord & { probes?: ProbeRecord[] };
  /** Set if the appliance has just connected to the cloud. */
  connected?: true;
  /** The response to a command. */
  status?: CloudCommandStatus;
  /** All cooks of a hub. */
  sessions?: HubSession[];
  session?: HubSession;
  /** An alert that is shown on every page. */
  globalError?: Fields;
  /** Set if an oven has adapted the duration of a cook to the food. */
  adaptiveCookTimeChanged?: true;
}

const GROUPS = new Set([
  'appliance_session',
  'audio',
  'battery',
  'developer',
  'device',
  'display',
  'haptic',
  'last_command',
  'last_ota_attempt',
  'network',
  'ota_session',
  'oven_io',
  'state',
  'status',
  'system',
  'user',
]);
const LISTS_OF_RECORDS = new Set(['cooking_sessions', 'probes', 'sessions']);
const LISTS_OF_ADDRESSES = new Set(['docked_list', 'registered_list', 'saved_probes', 'scanned_probes']);

/**
 * Lists that update each of their entries separately. They are used even if some entries are unreadable. In all other
 * lists, a missing entry would count as removed.
 */
const SINGLE_RECORDS = new Set(['probes', 'sessions']);

const isText = (item: unknown) => typeof item === 'string';

/**
 * Whether a field's value has the right type. `null` is always right, and means that there is no value. Other values of
 * the wrong type are ignored, because they would delete what is stored.
 */
function hasValidType([name, value]: [string, unknown]): boolean {
  if (value === null) return true;
  if (GROUPS.has(name)) return isRecord(value);
  if (Array.isArray(value) && !isCompleteList(value) && !SINGLE_RECORDS.has(name)) return false;
  if (LISTS_OF_RECORDS.has(name)) return Array.isArray(value) && value.every(isRecord);
  if (LISTS_OF_ADDRESSES.has(name)) return Array.isArray(value) && value.every(isText);
  return value !== undefined;
}

const keepValidFields = (record: Fields): Fields =>
  Object.fromEntries(Object.entries(record).filter(hasValidType));

const readStatus = (message: Fields): CloudCommandStatus => ({
  ...asFields(message.status),
  data: message.data,
  requestId: message.request_id as RequestId | undefined,
});

export function processWifiReceiveData({ topic, body }: CloudMessage): CloudDeviceUpdate {
  const deviceId = getDeviceIdFromTopic(topic);
  // Don't log the body, because it may contain names and addresses.
  workerLog.debug(`Cloud message on ${topic}`);
  if (deviceHasConnected(topic)) return { deviceId, device: { is_wifi_connected: 1 }, connected: true };
  // If the appliance has disconnected, also reset the status of its firmware update.
  if (deviceHasDisconnected(topic)) return { deviceId, device: { is_wifi_connected: 0, ota_status: null } };

  const [, group = '', , , ...levels] = topic.split('/');
  const message = asFields(body);
  const answer = group === 'cmd' ? { status: readStatus(message) } : undefined;
  if (isV2(topic)) {
    const record = processV2Payload(message, group, levels.at(-1) ?? '');
    const { sessions, session, globalError, ...device } = record;
    return {
      deviceId,
      device: keepValidFields(device),
      ...answer,
      ...keepValidFields({ sessions, session, globalError }),
    };
  }
  if (isV3(topic)) {
    const { adaptiveCookTimeChanged, ...device } = processV3Payload(message, group, levels.join('/'));
    return {
      deviceId,
      device: keepValidFields(device),
      ...answer,
      ...keepValidFields({ adaptiveCookTimeChanged }),
    };
  }
  return { deviceId, device: keepValidFields(handleV1Payload(body)) };
}
