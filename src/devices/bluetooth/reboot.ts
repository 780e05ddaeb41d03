/*
 * Restarts an appliance by one of two commands, depending on its model, and reports the outcome
 * under the ids of the request. Both commands return a failure instead of throwing it, so this
 * saga throws it itself. Returned and thrown errors thus end in the same `catch`, which dispatches
 * `rebootFailed`.
 */
import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { smartCookerTypes, smartToafTypes } from '@/base/catalogue/appliances';
import { getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { modelNumberSelector } from '@/state/device/selectors';
import { createConfirmedCommand, writeAndConfirm } from './confirmedWrites';

/** Restarts an appliance. It may switch off before it confirms the command. */
export function* reboot({ payload }: ReturnType<typeof actions.reboot>): SagaGenerator<void> {
  const { deviceId, requestId } = payload;
  const own = { deviceId, requestId };
  try {
    const modelNumber = yield* select(modelNumberSelector, { deviceId });
    // Models in neither list get the 'app-reboot' command of the `system` service.
    const isWritten = smartCookerTypes.includes(modelNumber) || smartToafTypes.includes(modelNumber);
    const failure = isWritten
      ? yield* writeAndConfirm(deviceId, 'reboot_device', '1')
      : yield* createConfirmedCommand('system')(deviceId, 'app-reboot');
    if (failure) throw failure;
    // Reached only without a failure, so each run reports either success or failure.
    yield* put(withMeta(actions.rebootSuccess(true), own));
  } catch (error) {
    workerLog.error('reboot error:', error);
    yield* put(withMeta(actions.rebootFailed(getPromiseError(error)), own));
  }
}
