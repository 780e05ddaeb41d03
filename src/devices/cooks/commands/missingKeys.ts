import { all, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { awaitProcess } from '@/devices/cooks/tracking/awaitProcess';
import { CookingSessionCommand } from '@/devices/protocol/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { allRecordedDataSelector } from '@/state/device/selectors';
import { untilAnswered } from '@/state/network/untilAnswered';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { userClientActionCreators } from '@/state/userClient/actions';
import { clientIdSelector, notificationKeySelector } from '@/state/userClient/selectors';
import { runCommand } from './sessionCommands';

function* sendKey(sessionId: string): SagaGenerator<void> {
  const deviceId = (yield* awaitProcess(sessionId))?.deviceId;
  if (!deviceId) return;
  const change = { sessionId, notification_key: yield* select(notificationKeySelector) };
  yield* untilAnswered(() => runCommand({ deviceId }, CookingSessionCommand.updateCook, change), {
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
  const occasions = [userClientActionCreators.setClientId, deviceActionCreators.registerRecordedData];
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
