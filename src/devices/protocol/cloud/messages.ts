import { isRecord } from '@/base/isRecord';
import { workerLog } from '@/base/log';
import { isWhole } from '@/cloud/soundLists';
import type { HubSession } from '@/state/device/cookReports';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import type { CloudCommandStatus, CloudMessage } from '@/state/wifi/types';
import type { Fields, RequestId } from '../types';
import { handleV1Payload } from './cookerReports';
import { asFields } from './fields';
import { processV2Payload } from './hubReports';
import { processV3Payload } from './ovenReports';
import { deviceHasConnected, deviceHasDisconnected, getDeviceIdFromTopic, isV2, isV3 } from './topics';

/** One message of the cloud, decoded. */
export interface CloudDeviceUpdate {
  deviceId: string;
  /** What changes in the appliance's record, and what it tells of probes. */
  device: DeviceRecord & { probes?: ProbeRecord[] };
  /** The appliance has just come to the cloud. */
  connected?: true;
  /** The answer to a command. */
  status?: CloudCommandStatus;
  /** All cooks of a hub. */
  sessions?: HubSession[];
  /** One of them. */
  session?: HubSession;
  /** An alert that the user must see wherever they are. */
  globalError?: Fields;
  /** An oven found out that the food takes longer, or less long. */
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

/** Of these, each record counts by itself. Of other lists the app takes what isn't there to be gone. */
const SINGLE_RECORDS = new Set(['probes', 'sessions']);

const isText = (item: unknown) => typeof item === 'string';

/** Null says that there is nothing; any other value of the wrong kind would wipe what is stored. */
function hasItsKind([name, value]: [string, unknown]): boolean {
  if (value === null) return true;
  if (GROUPS.has(name)) return isRecord(value);
  if (Array.isArray(value) && !isWhole(value) && !SINGLE_RECORDS.has(name)) return false;
  if (LISTS_OF_RECORDS.has(name)) return Array.isArray(value) && value.every(isRecord);
  if (LISTS_OF_ADDRESSES.has(name)) return Array.isArray(value) && value.every(isText);
  return value !== undefined;
}

const sound = (record: Fields): Fields => Object.fromEntries(Object.entries(record).filter(hasItsKind));

const readStatus = (message: Fields): CloudCommandStatus => ({
  ...asFields(message.status),
  data: message.data,
  requestId: message.request_id as RequestId | undefined,
});

export function processWifiReceiveData({ topic, body }: CloudMessage): CloudDeviceUpdate {
  const deviceId = getDeviceIdFromTopic(topic);
  // Not the body: it may hold names and addresses.
  workerLog.debug(`Cloud message on ${topic}`);
  if (deviceHasConnected(topic)) return { deviceId, device: { is_wifi_connected: 1 }, connected: true };
  // An update that ran is of no interest any more.
  if (deviceHasDisconnected(topic)) return { deviceId, device: { is_wifi_connected: 0, ota_status: null } };

  const [, group = '', , , ...levels] = topic.split('/');
  const message = asFields(body);
  const answer = group === 'cmd' ? { status: readStatus(message) } : undefined;
  if (isV2(topic)) {
    const record = processV2Payload(message, group, levels.at(-1) ?? '');
    const { sessions, session, globalError, ...device } = record;
    return { deviceId, device: sound(device), ...answer, ...sound({ sessions, session, globalError }) };
  }
  if (isV3(topic)) {
    const { adaptiveCookTimeChanged, ...device } = processV3Payload(message, group, levels.join('/'));
    return { deviceId, device: sound(device), ...answer, ...sound({ adaptiveCookTimeChanged }) };
  }
  return { deviceId, device: sound(handleV1Payload(body)) };
}
