import { all, put, type SagaGenerator, select } from 'typed-redux-saga';
import { awaitOutcome } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { i18n } from '@/i18n/i18n';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { deviceNameSelector } from '@/state/device/selectors';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';
import { toasts } from '@/ui/design/toast/toasts';

type Change = ReturnType<typeof actions.changeTarget>['payload'];

const TRIES = 2;

/** Gives whether the hub has moved its alert. Sent twice, it is still the same. */
function* moveRemoval(
  { deviceId, sessionId }: Pick<Change, 'deviceId' | 'sessionId'>,
  { ruleId, temperature }: NonNullable<Change['removal']>,
): SagaGenerator<boolean> {
  for (let left = TRIES; left > 0; left -= 1) {
    const requestId = getRequestId('v2');
    const { outcome } = yield* all({
      outcome: awaitOutcome({ deviceId, requestId }),
      command: put(
        actions.deviceSetCommand({
          deviceId,
          requestId,
          version: 'v2',
          command: 'update-notification/cooking-state',
          data: {
            session_id: sessionId,
            notification_id: ruleId,
            update: { condition: { internal_temp: { gte: temperature } } },
          },
        }),
      ),
    });
    if (outcome && !outcome.error) return true;
  }
  return false;
}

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
  if (!(yield* moveRemoval(cook, removal))) {
    showCommandFailure(yield* select(deviceNameSelector, { deviceId: cook.deviceId }));
  } else if (removal.isNews) {
    toasts.show({
      type: 'custom',
      text1: i18n.t('portal:targetTemperatureModal.removeFromHeatTempUpdated'),
      text2: i18n.t('portal:targetTemperatureModal.removeFromHeatTempUpdatedDescription'),
    });
  }
}
