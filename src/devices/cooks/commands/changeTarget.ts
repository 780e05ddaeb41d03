import { all, put, type SagaGenerator, select } from 'typed-redux-saga';
import { awaitOutcome } from '@/devices/protocol/commandOutcome';
import { i18n } from '@/i18n/i18n';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { deviceNameSelector } from '@/state/device/selectors';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';
import { toasts } from '@/ui/design/toast/toasts';
import { orderRule } from './hubRules';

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
  const update = { condition: { internal_temp: { gte: removal.temperature } } };
  const { deviceId, sessionId } = cook;
  if (!(yield* orderRule({ deviceId, sessionId, ruleId: removal.ruleId, update }))) {
    showCommandFailure(yield* select(deviceNameSelector, { deviceId }));
  } else if (removal.isNews) {
    toasts.show({
      type: 'custom',
      text1: i18n.t('portal:targetTemperatureModal.removeFromHeatTempUpdated'),
      text2: i18n.t('portal:targetTemperatureModal.removeFromHeatTempUpdatedDescription'),
    });
  }
}
