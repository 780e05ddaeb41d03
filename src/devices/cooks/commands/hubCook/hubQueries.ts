import { all, put, type SagaGenerator } from 'typed-redux-saga';
import { asFields, asList } from '@/devices/protocol/cloud/fields';
import { isUnansweredError } from '@/devices/protocol/commandErrors';
import { awaitOutcome, QUERY_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { checkConnectivity } from '@/devices/protocol/connectivity';
import { getRequestId } from '@/devices/protocol/requestId';
import type { Fields } from '@/devices/protocol/types';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import type { CookingStateNotification, HubSession } from '@/state/device/cookReports';
import { wifiActionCreators } from '@/state/wifi/actions';

export interface HubCook {
  deviceId: string;
  sessionId: string;
}

/**
 * Rules of the kind `cooking-state` fire one after the other. `session` rules watch the temperature of the air around
 * the food.
 */
export type RuleKind = 'cooking-state' | 'session';

export const ruleLists = {
  'cooking-state': 'cooking_state_notifications',
  session: 'session_notifications',
} as const;

/** Number of times that a query is sent, because the query or its response may get lost. */
const MAX_ATTEMPTS = 2;

/**
 * Queries a hub about one of its cooks. Over Bluetooth, the hub responds to `command`. Through the cloud, it sends all
 * data of all its cooks. Returns undefined if the hub doesn't respond, and an empty result if the hub doesn't have the
 * cook.
 */
function* queryHub(
  { deviceId, sessionId }: HubCook,
  command: string,
  about: Fields = {},
): SagaGenerator<{ cook?: HubSession; records?: Fields[] } | undefined> {
  for (let left = MAX_ATTEMPTS; left > 0; left -= 1) {
    const link = yield* checkConnectivity({ deviceId });
    if (!link) return undefined;
    const ids = { deviceId, requestId: getRequestId('v2') };
    const { requestId } = ids;
    const { outcome } = yield* all({
      // Over Bluetooth, the query may have to wait for other commands, so the time limit is longer.
      outcome: awaitOutcome(ids, link === 'wifi' ? QUERY_LIMIT_MS.v2 : undefined),
      question:
        link === 'wifi'
          ? put(
              wifiActionCreators.publish({
                deviceId,
                version: 'v2',
                payload: { command: 'get-state/sessions', requestId },
              }),
            )
          : put(
              bluetoothActionCreators.writeCommand({
                ...ids,
                service: 'thermometer',
                command,
                values: [{ session_id: sessionId, ...about }],
              }),
            ),
    });
    if (link === 'bluetooth') {
      if (outcome && !outcome.error) return { records: asList(outcome.data) };
      // If the response is an error, the hub has no such cook or rule.
      if (outcome && !isUnansweredError(outcome.error)) return { records: [] };
      continue;
    }
    const { sessions } = asFields(outcome?.data);
    if (!Array.isArray(sessions)) continue;
    const cooks: HubSession[] = asList(sessions);
    return { cook: cooks.find(({ session_id }) => String(session_id) === sessionId) ?? {} };
  }
  return undefined;
}

/** Returns the target that a hub has for a cook, in °F. Undefined if the hub doesn't answer. */
export function* fetchTarget(cook: HubCook): SagaGenerator<number | undefined> {
  const response = yield* queryHub(cook, 'get-session-attributes');
  const { target_temp }: HubSession = response?.cook ?? response?.records?.[0] ?? {};
  return target_temp;
}

/** Returns the ids of a cook's alert rules. Works only over Bluetooth. Undefined if the hub doesn't answer. */
export function* fetchRuleIds(cook: HubCook): SagaGenerator<unknown[] | undefined> {
  const response = yield* queryHub(cook, 'get-notification-ids/cooking-state');
  return response?.records?.map(({ notification_id }) => notification_id);
}

/**
 * Returns an alert rule as the hub has it. `rule` is undefined if the hub doesn't have it. The whole result is
 * undefined if the hub doesn't answer.
 */
export function* fetchRule(
  cook: HubCook,
  kind: RuleKind,
  ruleId: string,
): SagaGenerator<{ rule?: CookingStateNotification } | undefined> {
  const response = yield* queryHub(cook, `get-notification/${kind}`, { notification_id: ruleId });
  if (!response) return undefined;
  const rules = (response.cook?.[ruleLists[kind]] ?? response.records ?? []) as CookingStateNotification[];
  return { rule: rules.find(({ notification_id }) => notification_id === ruleId) };
}
