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

function* watchPubSubDevices(topics: string[]) {
  const messages = yield* call(createPubSubChannel, iotSession.pubsub, topics);
  try {
    while (true) {
      const { next, error } = yield* take(messages);
      if (next) yield* put(wifiActionCreators.handlePubSubUpdate(next));
      else workerLog.warn(`Not subscribed to ${topics[0]}:`, error);
    }
  } catch (error) {
    workerLog.error('watchPubSubDevices error:', error);
    const { message = 'Device Pub Sub Channel close' } = error as Partial<Error>;
    logEvent('client.wifi.subscribe_failed', { error: message });
    yield* put(wifiActionCreators.connectClient());
  } finally {
    messages.close();
  }
}

/**
 * Keeps an appliance's subscription until it is ended or replaced. Two subscriptions would deliver each message twice.
 */
export function* subscribeDevice({
  payload: deviceId,
}: ReturnType<typeof wifiActionCreators.subscribeDevice>) {
  try {
    const categoryId = yield* select(deviceCategoryIdSelector, { deviceId });
    const cognitoId = yield* getPubSubCognitoId(deviceId);
    const topics = processTopics({ deviceId, cognitoId, topics: subscribers[categoryId ?? ''] });
    if (topics.length === 0) return;
    const isSubscriptionEnd = (action: { type: string }) =>
      (wifiActionCreators.unsubscribeDevice.match(action) ||
        wifiActionCreators.subscribeDevice.match(action)) &&
      action.payload === deviceId;
    yield* race({ subscription: call(watchPubSubDevices, topics), end: take(isSubscriptionEnd) });
  } catch (error) {
    workerLog.error('subscribeDevice error:', error);
  }
}

export function* subscribeToAllDevices() {
  const ids = Object.keys(yield* select(uniqueDevicesSelector));
  const { excludedDeviceIds } = yield* select(exclusionStateSelector);
  const includedIds = ids.filter((id) => !excludedDeviceIds.includes(id));
  for (const deviceId of includedIds) yield* put(wifiActionCreators.subscribeDevice(deviceId));
  workerLog.info(`Subscribed ${includedIds.length} appliances, left out ${ids.length - includedIds.length}`);
  return includedIds;
}

export function* unsubscribeToAllDevices() {
  for (const deviceId of Object.keys(yield* select(uniqueDevicesSelector))) {
    yield* put(wifiActionCreators.unsubscribeDevice(deviceId));
  }
}
