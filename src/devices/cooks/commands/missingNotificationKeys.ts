import { all, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { APP_ERROR, isErrorWithCode } from '@/base/errors';
import { workerLog } from '@/base/log';
import { CookingSessionCommand } from '@/devices/protocol/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { allRecordedDataSelector } from '@/state/device/selectors';
import { retryUntilSuccess } from '@/state/network/retryUntilSuccess';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { userClientActionCreators } from '@/state/userClient/actions';
import { clientIdSelector, notificationKeySelector } from '@/state/userClient/selectors';
import { runCommand } from './sessionCommands';

/**
 * Errors that mean that the appliance hasn't responded. After these, the app sends the key again until it succeeds.
 * After `REFUSALS_LIMIT` other errors, it gives up: the appliance may have been busy once or twice, but not each time.
 */
const timeoutErrors: readonly unknown[] = [APP_ERROR.REQUEST_TIMED_OUT, APP_ERROR.FAILED_TO_CONNECT];
const REFUSALS_LIMIT = 3;

function* sendKey(sessionId: string): SagaGenerator<void> {
  const { deviceId } = (yield* select(uniqueProcessSelector, { processId: sessionId })) ?? {};
  // Nothing to send yet: a cooker has no cook before Start is pressed on it.
  if (!deviceId) return;
  const change = { sessionId, notification_key: yield* select(notificationKeySelector) };
  let refusals = 0;
  const sendNotificationKey = function* () {
    try {
      yield* runCommand({ deviceId }, CookingSessionCommand.updateCook, change);
    } catch (error) {
      const hasTimedOut = isErrorWithCode(error) && timeoutErrors.includes(error.code);
      if (!hasTimedOut) refusals += 1;
      if (refusals < REFUSALS_LIMIT) throw error;
      workerLog.error('An appliance refuses to know whom to alert:', error);
    }
  };
  yield* retryUntilSuccess(sendNotificationKey, {
    *isStillNeeded() {
      return !!(yield* select(uniqueProcessSelector, { processId: sessionId }));
    },
  });
  yield* put(deviceActionCreators.deregisterRecordedData({ id: sessionId, data: ['isKeyMissing'] }));
}

/**
 * Handles cooks that were started before the cloud knew this phone. Once the cloud knows the phone, records them as
 * this phone's cooks, and sends their appliances the key for notifying this phone.
 */
export function* sendMissingNotificationKeys(): SagaGenerator<void> {
  const sending = new Set<string>();

  function* adopt(sessionId: string): SagaGenerator<void> {
    if (sending.has(sessionId)) return;
    sending.add(sessionId);
    try {
      yield* sendKey(sessionId);
    } finally {
      sending.delete(sessionId);
    }
  }
  const occasions = [
    userClientActionCreators.setClientId,
    deviceActionCreators.registerRecordedData,
    processActionCreators.startProcessSuccess,
  ];
  yield* takeEvery(occasions, function* () {
    const clientId = yield* select(clientIdSelector);
    if (!clientId) return;
    const cooks = Object.entries(yield* select(allRecordedDataSelector));
    for (const [id, { startedBy }] of cooks) {
      if (startedBy === '')
        yield* put(deviceActionCreators.registerRecordedData({ id, data: { startedBy: clientId } }));
    }
    yield* all(cooks.filter(([, { isKeyMissing }]) => isKeyMissing).map(([id]) => adopt(id)));
  });
}
