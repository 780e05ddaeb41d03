import { all, put, type SagaGenerator } from 'typed-redux-saga';
import { awaitOutcome } from '@/devices/protocol/commandOutcome';
import { deviceActionCreators as actions } from '@/state/device/actions';

/**
 * Changes a cook's target, and then the temperature at which the food comes off the heat. That one stays where the hub
 * refuses the target, and goes along also when whoever asked has left the dialog.
 */
export function* changeTarget({ payload }: ReturnType<typeof actions.changeTarget>): SagaGenerator<void> {
  const { targetTemp, removal, requestId, ...cook } = payload;
  const { outcome } = yield* all({
    // Waits before anything is sent: a hub that is out of reach is known at once.
    outcome: awaitOutcome({ deviceId: cook.deviceId, requestId }),
    update: put(actions.updateCook({ ...cook, requestId, data: { target_temp: targetTemp } })),
  });
  if (!removal || !outcome || outcome.error) return;
  yield* put(
    actions.deviceSetCommand({
      deviceId: cook.deviceId,
      version: 'v2',
      command: 'update-notification/cooking-state',
      data: {
        session_id: cook.sessionId,
        notification_id: removal.ruleId,
        update: { condition: { internal_temp: { gte: removal.temperature } } },
      },
    }),
  );
}
