import { all, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { APP_ERROR, isErrorWithCode } from '@/base/errors';
import { workerLog } from '@/base/log';
import { CookingSessionCommand } from '@/devices/protocol/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { allRecordedDataSelector } from '@/state/device/selectors';
import { untilAnswered } from '@/state/network/untilAnswered';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { userClientActionCreators } from '@/state/userClient/actions';
import { clientIdSelector, notificationKeySelector } from '@/state/userClient/selectors';
import { runCommand } from './sessionCommands';

/** What fails otherwise is an answer, too: the appliance may have been busy, but won't think better of it for ever. */
const silences: readonly unknown[] = [APP_ERROR.REQUEST_TIMED_OUT, APP_ERROR.FAILED_TO_CONNECT];
const REFUSALS_LIMIT = 3;

function* sendKey(sessionId: string): SagaGenerator<void> {
  const { deviceId } = (yield* select(uniqueProcessSelector, { processId: sessionId })) ?? {};
  // A pot has no cook before somebody presses Start on it.
  if (!deviceId) return;
  const change = { sessionId, notification_key: yield* select(notificationKeySelector) };
  let refusals = 0;
  const tell = function* () {
    try {
      yield* runCommand({ deviceId }, CookingSessionCommand.updateCook, change);
    } catch (error) {
      const isSilence = isErrorWithCode(error) && silences.includes(error.code);
      if (!isSilence) refusals += 1;
      if (refusals < REFUSALS_LIMIT) throw error;
      workerLog.error('An appliance refuses to know whom to alert:', error);
    }
  };
  yield* untilAnswered(tell, {
    *isWanted() {
      return !!(yield* select(uniqueProcessSelector, { processId: sessionId }));
    },
  });
  yield* put(deviceActionCreators.deregisterRecordedData({ id: sessionId, data: ['isKeyMissing'] }));
}

/**
 * The cooks that began here before the cloud knew this phone become its own as soon as it does, and their appliances learn
 * whom to send the alerts.
 */
export function* sendMissingKeys(): SagaGenerator<void> {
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
