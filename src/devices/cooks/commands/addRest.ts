import { delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { findClosingRule } from '@/devices/protocol/closingRule';
import { takePayload } from '@/state/access/outcome';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';

/** A hub that has taken the rules reports them a moment later. */
const REPORT_LIMIT_MS = 60_000;

/**
 * Adds a rest to a cook, with a closing rule behind it. The earlier closing rule goes, but only once the hub has the new
 * one: a cook without any would count as complete as soon as the rest begins.
 */
export function* addRest({ payload }: ReturnType<typeof deviceActionCreators.addRest>): SagaGenerator<void> {
  const { deviceId, sessionId = '', requestId, notifications, closingRuleId } = payload;
  function* getRules(): SagaGenerator<CookingStateNotification[]> {
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    return process?.cooking_state_notifications ?? [];
  }
  const send = (command: string, data: object, id?: typeof requestId) =>
    put(
      deviceActionCreators.deviceSetCommand({
        deviceId,
        requestId: id,
        version: 'v2',
        command: `${command}/cooking-state`,
        data: { session_id: sessionId, ...data },
      }),
    );

  const outdatedId = closingRuleId ?? findClosingRule(yield* getRules())?.notification_id;
  const added = findClosingRule(notifications);
  yield* send('set-notification', { notifications }, requestId);
  if (!outdatedId || !added) return;

  const isAdded = ({ process }: { process: { cooking_state_notifications?: CookingStateNotification[] } }) =>
    !!process.cooking_state_notifications?.some(
      ({ notification_id }) => notification_id === added.notification_id,
    );
  const { report } = yield* race({
    report: takePayload(
      processActionCreators.updateUniqueProcess,
      (payload) => String(payload.sessionId) === String(sessionId) && isAdded(payload),
    ),
    timeout: delay(REPORT_LIMIT_MS),
  });
  if (report) yield* send('delete-notification', { notification_id: outdatedId });
}
