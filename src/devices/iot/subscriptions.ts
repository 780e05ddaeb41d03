import { call, put, race, select, take } from 'typed-redux-saga';
import { subscribers } from '@/base/catalogue/profiles';
import { workerLog } from '@/base/log';
import { getPubSubCognitoId, processTopics } from '@/devices/protocol/cloud/topics';
import { logEvent } from '@/platform/analytics';
import { deviceCategoryIdSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { exclusionStateSelector } from '@/state/wifi/selectors';
import { createPubSubChannel } from './channels';
import { iotSession } from './session';

/** Hands on what arrives, until it is cancelled. */
function* watchPubSubDevices(topics: string[]) {
  const notices = yield* call(createPubSubChannel, iotSession.pubsub, topics);
  try {
    while (true) {
      const { next, error } = yield* take(notices);
      if (next) yield* put(wifiActionCreators.handlePubSubUpdate(next));
      else workerLog.warn(`Not subscribed to ${topics[0]}:`, error);
    }
  } catch (error) {
    workerLog.error('watchPubSubDevices error:', error);
    const { message = 'Device Pub Sub Channel close' } = error as Partial<Error>;
    logEvent('client.wifi.subscribe_failed', { error: message });
    yield* put(wifiActionCreators.connectClient());
  } finally {
    notices.close();
  }
}

/** Keeps one appliance's subscription until it is ended, or made anew. Two would tell everything twice. */
export function* subscribeDevice({
  payload: deviceId,
}: ReturnType<typeof wifiActionCreators.subscribeDevice>) {
  try {
    const categoryId = yield* select(deviceCategoryIdSelector, { deviceId });
    const cognitoId = yield* getPubSubCognitoId(deviceId);
    const topics = processTopics({ deviceId, cognitoId, topics: subscribers[categoryId ?? ''] });
    if (topics.length === 0) return;
    const endsIt = (action: { type: string }) =>
      (wifiActionCreators.unsubscribeDevice.match(action) ||
        wifiActionCreators.subscribeDevice.match(action)) &&
      action.payload === deviceId;
    yield* race({ subscription: call(watchPubSubDevices, topics), end: take(endsIt) });
  } catch (error) {
    workerLog.error('subscribeDevice error:', error);
  }
}

/** Answers whom it subscribed. */
export function* subscribeToAllDevices() {
  const ids = Object.keys(yield* select(uniqueDevicesSelector));
  const { excludedDeviceIds } = yield* select(exclusionStateSelector);
  const wanted = ids.filter((id) => !excludedDeviceIds.includes(id));
  for (const deviceId of wanted) yield* put(wifiActionCreators.subscribeDevice(deviceId));
  workerLog.info(`Subscribed ${wanted.length} appliances, left out ${ids.length - wanted.length}`);
  return wanted;
}

export function* unsubscribeToAllDevices() {
  for (const deviceId of Object.keys(yield* select(uniqueDevicesSelector))) {
    yield* put(wifiActionCreators.unsubscribeDevice(deviceId));
  }
}
