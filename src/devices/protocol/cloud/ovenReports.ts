import { OtaStatus } from '@/base/catalogue/statusCodes';
import type { Fields } from '../types';
import { asFields, omitUndefined, pick } from './fields';
import { handleProbes } from './probeLists';

const endOfUpdate =
  (usual: OtaStatus) =>
  (event: Fields): Fields => ({
    ...event,
    ota_status: asFields(event.last_ota_attempt).ota_status ?? usual,
  });

/**
 * Functions that convert an oven's event to changes of the appliance's record, keyed by the event's name. All other
 * events only carry `data`.
 */
const events = new Map<string, (event: Fields) => Fields>([
  ['ota-session/succeeded', endOfUpdate(OtaStatus.SUCCESS)],
  ['ota-session/failed', endOfUpdate(OtaStatus.FAILED)],
  [
    'cooking-session/cooking-params-adjusted',
    (event) => ({ cooking_sessions: [pick(event, ['session_id', 'appliance_session_id', 'settings'])] }),
  ],
  ['probe/scan-list-changed', handleProbes],
  ['oven-io/door-status_change', (event) => ({ oven_io: event })],
  ['cooking-session/adaptive-cook-time-change', () => ({ adaptiveCookTimeChanged: true })],
  ['system/startup', () => ({ is_rebooting: false })],
  ['system/reboot', () => ({ is_rebooting: true })],
]);

function handleV3EvtPayload(message: Fields, event: string): Fields {
  const learnt = events.get(event)?.(asFields(asFields(message.event).data));
  return omitUndefined({ ...asFields(message.data), ...learnt, time_stamp: message.time_stamp });
}

const handleV3Payload = (message: Fields): Fields =>
  omitUndefined({ ...asFields(message.data), time_stamp: message.time_stamp });

/**
 * Decodes an oven's message. `topicGroup` is the group in its topic, for example "evt" for events. `event` consists of
 * the topic's levels after the appliance's ID.
 */
export function processV3Payload(message: Fields, topicGroup: string, event: string): Fields {
  const connected = { is_wifi_connected: 1, is_defer_wifi_onboard: false };
  if (topicGroup === 'dt' || topicGroup === 'cmd') return { ...connected, ...handleV3Payload(message) };
  return topicGroup === 'evt' ? { ...connected, ...handleV3EvtPayload(message, event) } : connected;
}
