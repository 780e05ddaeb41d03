import { delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { CLOUD_STATUS } from '@/base/catalogue/statusCodes';
import { workerLog } from '@/base/log';
import { getRecord } from '@/devices/bluetooth/requestTarget';
import { restoreLink } from '@/devices/bluetooth/restoreLink';
import { storeAtOnce } from '@/state/access/storeAtOnce';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { deviceSelector, isWifiConnectedSelector } from '@/state/device/selectors';
import { getCloudStatus, setNetwork, waitUntilOnCloud } from './arrival';

/** From the order until the appliance is back. */
const RETURN_MS = 60_000;
/** Between two tries, and after the app's start until the cloud has said which appliances are there. */
export const RETURN_PAUSE_MS = 20_000;
const LONGEST_PAUSE_MS = 5 * 60_000;

const keep = (deviceId: string, last_network: string) =>
  put(actions.updateDevice({ deviceId, device: { last_network } }));

function* isOnCloud(deviceId: string) {
  return (yield* getCloudStatus(deviceId)) === CLOUD_STATUS.CONNECTION_ACCEPTED;
}

/**
 * Remembers through which network an appliance reaches the cloud before it is sent to another one: a person who gives up in
 * between would hear nothing of their dinner any more. Gives the network that it has.
 */
export function* keepOldNetwork(deviceId: string): SagaGenerator<string> {
  const { network, last_network = '' } = (yield* getRecord(deviceId)) ?? {};
  if (!network?.connected || !network.ssid) return last_network;
  if (yield* isOnCloud(deviceId)) {
    yield* keep(deviceId, network.ssid);
    storeAtOnce();
  }
  return network.ssid;
}

export function* forgetOldNetwork(deviceId: string): SagaGenerator<void> {
  yield* keep(deviceId, '');
}

export function* getOldNetwork(deviceId: string): SagaGenerator<string> {
  return (yield* getRecord(deviceId))?.last_network ?? '';
}

function* sendTo(ssid: string, deviceId: string) {
  try {
    yield* restoreLink({ deviceId });
    // It still knows the password.
    const refusal = yield* setNetwork(deviceId, { connect: ssid });
    if (refusal) throw refusal;
    yield* race({ isBack: waitUntilOnCloud(deviceId), timeout: delay(RETURN_MS) });
  } catch (error) {
    workerLog.warn('An appliance does not return to its network:', error);
  }
}

/** Sends an appliance back to the network that it had, until it has reached the cloud. One that had none stays where it is. */
export function* returnToOldNetwork(deviceId: string, firstPauseMs = 0): SagaGenerator<void> {
  let pauseMs = firstPauseMs;
  while (true) {
    if (pauseMs > 0) yield* race({ isBack: waitUntilOnCloud(deviceId), pause: delay(pauseMs) });
    const ssid = yield* getOldNetwork(deviceId);
    // An appliance that was away may come back when it has another owner.
    if (!ssid || !(yield* select(deviceSelector, { deviceId }))) return;
    // Just sent away, it may still be heard of from where it was.
    const isHeard = pauseMs > 0 && (yield* select(isWifiConnectedSelector, { deviceId }));
    if (isHeard || (yield* isOnCloud(deviceId))) {
      yield* forgetOldNetwork(deviceId);
      return;
    }
    yield* sendTo(ssid, deviceId);
    pauseMs = Math.min(pauseMs * 2 || RETURN_PAUSE_MS, LONGEST_PAUSE_MS);
  }
}
