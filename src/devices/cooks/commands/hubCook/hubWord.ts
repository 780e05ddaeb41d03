import { all, put, type SagaGenerator } from 'typed-redux-saga';
import { asFields, asList } from '@/devices/protocol/cloud/fields';
import { isLost } from '@/devices/protocol/commandErrors';
import { awaitOutcome, PATIENCE_MS } from '@/devices/protocol/commandOutcome';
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

/** Rules whose alerts come one after the other, and rules about the air around the food. */
export type RuleKind = 'cooking-state' | 'session';

export const ruleLists = {
  'cooking-state': 'cooking_state_notifications',
  session: 'session_notifications',
} as const;

/** The answer may get lost as well. */
const TRIES = 2;

/**
 * Asks a hub for one of its cooks. Over Bluetooth it answers one question at a time, over the cloud with all that it has. Gives
 * nothing when it doesn't say, and a cook without anything where it has none.
 */
function* ask(
  { deviceId, sessionId }: HubCook,
  command: string,
  about: Fields = {},
): SagaGenerator<{ cook?: HubSession; records?: Fields[] } | undefined> {
  for (let left = TRIES; left > 0; left -= 1) {
    const link = yield* checkConnectivity({ deviceId });
    if (!link) return undefined;
    const own = { deviceId, requestId: getRequestId('v2') };
    const { requestId } = own;
    const { outcome } = yield* all({
      // Over Bluetooth it waits its turn.
      outcome: awaitOutcome(own, link === 'wifi' ? PATIENCE_MS.v2 : undefined),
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
                ...own,
                service: 'thermometer',
                command,
                values: [{ session_id: sessionId, ...about }],
              }),
            ),
    });
    if (link === 'bluetooth') {
      if (outcome && !outcome.error) return { records: asList(outcome.data) };
      // It has no such cook or rule.
      if (outcome && !isLost(outcome.error)) return { records: [] };
      continue;
    }
    const { sessions } = asFields(outcome?.data);
    if (!Array.isArray(sessions)) continue;
    const cooks: HubSession[] = asList(sessions);
    return { cook: cooks.find(({ session_id }) => String(session_id) === sessionId) ?? {} };
  }
  return undefined;
}

/** The target that a hub has, in °F; nothing when it doesn't say. */
export function* readTarget(cook: HubCook): SagaGenerator<number | undefined> {
  const word = yield* ask(cook, 'get-session-attributes');
  const { target_temp }: HubSession = word?.cook ?? word?.records?.[0] ?? {};
  return target_temp;
}

/** Over Bluetooth, the ids of a cook's alert rules; nothing when the hub doesn't say. */
export function* readRuleIds(cook: HubCook): SagaGenerator<unknown[] | undefined> {
  const word = yield* ask(cook, 'get-notification-ids/cooking-state');
  return word?.records?.map(({ notification_id }) => notification_id);
}

/** An alert rule as a hub has it, which is no `rule` where it has none; nothing when it doesn't say. */
export function* readRule(
  cook: HubCook,
  kind: RuleKind,
  ruleId: string,
): SagaGenerator<{ rule?: CookingStateNotification } | undefined> {
  const word = yield* ask(cook, `get-notification/${kind}`, { notification_id: ruleId });
  if (!word) return undefined;
  const rules = (word.cook?.[ruleLists[kind]] ?? word.records ?? []) as CookingStateNotification[];
  return { rule: rules.find(({ notification_id }) => notification_id === ruleId) };
}
