import { all, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { awaitProcess } from '@/devices/cooks/tracking/awaitProcess';
import { CookingSessionCommand } from '@/devices/protocol/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { allRecordedDataSelector } from '@/state/device/selectors';
import { untilAnswered } from '@/state/network/untilAnswered';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { userClientActionCreators } from '@/state/userClient/actions';
import { clientIdSelector } from '@/state/userClient/selectors';
import { runCommand } from './sessionCommands';

/** By this key the cloud finds the phone that wants to hear of a cook. */
export const getNotificationKey = (clientId: string) => `client:${clientId}`;

function* sendKey(sessionId: string, clientId: string): SagaGenerator<void> {
  const deviceId = (yield* awaitProcess(sessionId))?.deviceId;
  if (!deviceId) return;
  const change = { sessionId, notification_key: getNotificationKey(clientId) };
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

  function* adopt(sessionId: string, clientId: string): SagaGenerator<void> {
    if (sending.has(sessionId)) return;
    sending.add(sessionId);
    try {
      yield* sendKey(sessionId, clientId);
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
    yield* all(cooks.filter(([, { isKeyMissing }]) => isKeyMissing).map(([id]) => adopt(id, clientId)));
  });
}
