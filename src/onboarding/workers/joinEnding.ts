import type { Task } from 'redux-saga';
import {
  cancel,
  delay,
  fork,
  put,
  race,
  type SagaGenerator,
  select,
  take,
  takeEvery,
} from 'typed-redux-saga';
import { APP_ERROR, type PromiseError } from '@/base/errors';
import { ofAppliance, readOwner } from '@/state/access/applianceRequest';
import { guarded } from '@/state/access/guarded';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { btUniqueDeviceSelector } from '@/state/bluetooth/selectors';
import { forgetOrder, isOnItsWay, waitUntilOnCloud } from './arrival';
import { succeed } from './cloudConnection';
import { getOldNetwork, RETURN_PAUSE_MS, returnToOldNetwork } from './oldNetwork';

/** So long an appliance that had a network may still come through the new one, once somebody has read that it takes too long. */
const LATE_MS = 30_000;

/** These failures leave open where the appliance is. */
const openEnds: readonly unknown[] = [APP_ERROR.REQUEST_TIMED_OUT, APP_ERROR.FAILED_TO_CONNECT];

/** Whether the appliance still comes before the person has left. */
function* comesLate(deviceId: string) {
  const hasOldNetwork = (yield* getOldNetwork(deviceId)) !== '';
  const { isThere } = yield* race({
    isThere: waitUntilOnCloud(deviceId),
    isLeft: take(actions.onboardingFailed),
    ...(hasOldNetwork && { timeout: delay(LATE_MS) }),
  });
  return isThere !== undefined;
}

const settle = guarded('A join does not end:', function* (deviceId: string, code: PromiseError['code']) {
  if (!openEnds.includes(code) || !isOnItsWay(deviceId) || !(yield* comesLate(deviceId))) {
    yield* returnToOldNetwork(deviceId);
    return;
  }
  // Screens follow the way in two parts.
  const network = ofAppliance(
    yield* select(({ Bluetooth }) => Bluetooth.registerAndConnectToWifiState),
    deviceId,
  );
  if (network?.error) yield* put(withMeta(actions.registerAndConnectToWifiSuccess(true), { deviceId }));
  yield* succeed(deviceId);
});

/**
 * However bringing an appliance into a network ends, if not in the cloud, it ends here: what comes late is welcome, and what had
 * a network gets it back, also when the app was closed meanwhile, or somebody was signed out.
 */
export function* joinEndingSaga(): SagaGenerator<void> {
  const tasks = new Map<string, Task>();
  yield* takeEvery(actions.returnToOldNetworks, function* () {
    for (const [deviceId, { last_network }] of Object.entries(yield* select(btUniqueDeviceSelector))) {
      if (last_network) tasks.set(deviceId, yield* fork(returnToOldNetwork, deviceId, RETURN_PAUSE_MS));
    }
  });
  yield* takeEvery([actions.connectToCloud, actions.connectToCloudFailed], function* (action) {
    const { deviceId = '' } = readOwner(action);
    const earlier = tasks.get(deviceId);
    if (earlier) yield* cancel(earlier);
    if (!actions.connectToCloudFailed.match(action)) {
      forgetOrder(deviceId);
      return;
    }
    tasks.set(deviceId, yield* fork(settle, deviceId, action.payload.code));
  });
}
