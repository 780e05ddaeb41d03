/*
 * Turns the app's cooking actions into the commands that hubs understand. A table of builders
 * makes a command name and its data from a payload, and two exported functions wrap the result:
 * the cloud gets a request ID and one data object, Bluetooth a list of values. An action without a
 * builder gives undefined, which callers have to treat as not possible over that link. Starting a
 * cook takes the most work, as its record and its rules are put together field by field.
 */
import { convertNotificationAudioClips } from '@/base/catalogue/audioClips';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { omitUnset } from '@/base/omitUnset';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { CookingSessionCommand, DeviceGetCommand, type ProtocolAction } from './actions';
import { makeClosingRule } from './closingRule';
import type { Fields, RequestId } from './types';

interface HubCloudRequest {
  command: string;
  requestId: RequestId;
  /**
   * Missing for `get-state`, which is sent without data.
   */
  data?: Fields;
}

interface HubBluetoothRequest {
  command: string;
  values: Fields[];
}

/** Data of a new cook in the app. Only a part of it is sent to the hub. */
interface StartPayload extends Fields {
  /**
   * Sent as `session_id`.
   */
  sessionId?: RequestId;
  /**
   * Not sent as a field of its own. It only serves to fill in the audio clips of the rules.
   */
  probeNumber?: number | string;
  cooking_category?: number;
  cooking_state_notifications?: CookingStateNotification[];
  session_notifications?: CookingStateNotification[];
}

/**
 * The only fields of a rule that reach the hub. A new field has to be added here, or it is dropped
 * without an error, as happens to the app's `display_text`.
 */
const RULE_FIELDS = [
  'notification_id',
  'notification_category',
  'description',
  'step_index',
  'reminder',
  'audio_clips',
  'condition',
  'trigger_start',
  'trigger_cancel',
  'ignore_on_start',
  'estimated_time',
  'timer',
] as const;

/**
 * Fills the probe number into the audio clips, then copies the listed fields of each rule and
 * drops the unset ones. A missing list gives an empty one.
 */
function prepareNotifications(
  notifications: CookingStateNotification[] | undefined,
  probeNumber: StartPayload['probeNumber'],
): Fields[] {
  const rules = convertNotificationAudioClips({ notifications: notifications ?? [], probeNumber });
  return rules.map((rule) => omitUnset(Object.fromEntries(RULE_FIELDS.map((name) => [name, rule[name]]))));
}

/**
 * Builds the record of a new cook. Fields that aren't named here, such as `remove_temp`, don't
 * reach the hub.
 */
export function prepareCookingSessionPayload(payload: StartPayload | undefined): Fields {
  // Without a payload not even the closing rule is added, so the record is empty.
  if (!payload) return {};
  const { probeNumber, cooking_category } = payload;
  const cookingStateNotifications = prepareNotifications(payload.cooking_state_notifications, probeNumber);
  // Add the rule that ends the cook, unless the cook belongs to a guided recipe, which ends it.
  const isGuided = cooking_category === COOKING_CATEGORY.GUIDED_COOKING;
  // Added after the rules were reduced to `RULE_FIELDS`, so that list doesn't apply to the closing
  // rule. Three rules of a manual cook become four, those of a guided cook stay three.
  if (!isGuided) cookingStateNotifications.push({ ...makeClosingRule() });
  return omitUnset({
    session_id: payload.sessionId,
    probe_address: payload.probe_address,
    notification_key: payload.notification_key,
    target_temp: payload.target_temp,
    recipe_id: payload.recipe_id,
    auto_cancel: isGuided ? payload.auto_cancel : true,
    guided_id: payload.guided_id,
    cooking_category,
    image: payload.image,
    cooking_state_notifications: cookingStateNotifications,
    session_notifications: prepareNotifications(payload.session_notifications, probeNumber),
    name: payload.name,
    icon: payload.icon,
    estimated_cooking_time: payload.estimated_cooking_time,
  });
}

interface HubBody {
  command: string;
  data: Fields;
}

/** Functions that build commands, keyed by action. The commands are the same over Bluetooth and through the cloud. */
const builders: Partial<Record<ProtocolAction, (payload: Fields | undefined) => HubBody>> = {
  [CookingSessionCommand.startCook]: (payload) => ({
    command: 'start-session',
    data: prepareCookingSessionPayload(payload),
  }),
  // Unlike at a start, the other fields are passed on unchanged. The session ID comes from
  // `sessionId` alone: `{ sessionId: 's', session_id: 'old', target_temp: 140 }` gives `{
  // target_temp: 140, session_id: 's' }`.
  [CookingSessionCommand.updateCook]: ({ sessionId, session_id: _, ...changes } = {}) => ({
    command: 'update-session',
    data: { ...changes, session_id: sessionId },
  }),
  // Food that is finished ends the session, anything else cancels it.
  [CookingSessionCommand.cancelCook]: ({ sessionId, isFinished } = {}) => ({
    command: isFinished ? 'end-session' : 'cancel-session',
    data: { session_id: sessionId },
  }),
  // The payload is ignored: '*' takes the place of a session ID.
  [CookingSessionCommand.cancelAllCooks]: () => ({ command: 'cancel-session', data: { session_id: '*' } }),
  [CookingSessionCommand.ackCookAlert]: ({ sessionId, alertId } = {}) => ({
    command: 'start-notification/cooking-state',
    data: { session_id: sessionId, notification_id: alertId },
  }),
};

interface HubRequest {
  action: ProtocolAction;
  payload?: Fields;
}

export function getWifiRequestPayload({
  action,
  requestId,
  payload,
}: HubRequest & { requestId: RequestId }): HubCloudRequest | undefined {
  // Handled before the table, because a builder there would also make the query available over
  // Bluetooth.
  if (action === DeviceGetCommand.getState) return { command: 'get-state', requestId };
  const body = builders[action]?.(payload);
  return body && { command: body.command, requestId, data: body.data };
}

/**
 * Returns the command to send over Bluetooth. Undefined for a query of the hub's state, whose values are read one by
 * one there.
 */
export function getBluetoothRequestPayload({ action, payload }: HubRequest): HubBluetoothRequest | undefined {
  const body = builders[action]?.(payload);
  return body && { command: body.command, values: [body.data] };
}
