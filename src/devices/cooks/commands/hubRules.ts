import { all, put, type SagaGenerator } from 'typed-redux-saga';
import { awaitOutcome } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { CookingStateNotification, SessionId } from '@/state/device/cookReports';

/** Of the alerts that a hub raises one after the other. */
export const RULE_UPDATE = 'update-notification/cooking-state';
const RULE_REMOVAL = 'delete-notification/cooking-state';

const TRIES = 2;

interface RuleOrder {
  deviceId: string;
  sessionId: SessionId | undefined;
  ruleId: string;
  /** Nothing takes the rule away. */
  update?: Partial<CookingStateNotification>;
}

/** Changes an alert rule of a running cook. Gives whether the hub has done so. Sent twice, it is still the same. */
export function* orderRule({ deviceId, sessionId, ruleId, update }: RuleOrder): SagaGenerator<boolean> {
  for (let left = TRIES; left > 0; left -= 1) {
    const requestId = getRequestId('v2');
    const { outcome } = yield* all({
      outcome: awaitOutcome({ deviceId, requestId }),
      command: put(
        actions.deviceSetCommand({
          deviceId,
          requestId,
          version: 'v2',
          command: update ? RULE_UPDATE : RULE_REMOVAL,
          data: { session_id: sessionId, notification_id: ruleId, ...(update && { update }) },
        }),
      ),
    });
    if (outcome && !outcome.error) return true;
  }
  return false;
}
