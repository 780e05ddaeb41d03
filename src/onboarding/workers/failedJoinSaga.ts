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
import { getApplianceRequestState, getRequestIds } from '@/state/access/applianceRequestState';
import { withMeta } from '@/state/access/outcome';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { btUniqueDeviceSelector } from '@/state/bluetooth/selectors';
import { completeCloudConnection } from './cloudConnection';
import { clearAcceptedJoinCommand, hasAcceptedJoinCommand, waitUntilOnCloud } from './joinProgress';
import { getOldNetwork, RETRY_PAUSE_MS, returnToOldNetwork } from './oldNetwork';

/**
 * After a timeout was reported, the appliance has this additional time to reach the cloud over its new network. The
 * limit only applies if the appliance can return to an old network.
 */
const LATE_JOIN_LIMIT_MS = 30_000;

/** Errors after which the appliance may still be joining the network. */
const inconclusiveErrors: readonly unknown[] = [APP_ERROR.REQUEST_TIMED_OUT, APP_ERROR.FAILED_TO_CONNECT];

/**
 * Waits for an appliance that may still reach the cloud. Returns whether the appliance reached it before the user left
 * the step.
 */
function* awaitLateConnection(deviceId: string) {
  const hasOldNetwork = (yield* getOldNetwork(deviceId)) !== '';
  const { hasConnected } = yield* race({
    hasConnected: waitUntilOnCloud(deviceId),
    isLeft: take(actions.onboardingFailed),
    ...(hasOldNetwork && { timeout: delay(LATE_JOIN_LIMIT_MS) }),
  });
  return hasConnected !== undefined;
}

const resolveFailedJoin = withErrorLogging(
  'A join does not end:',
  function* (deviceId: string, code: PromiseError['code']) {
    if (
      !inconclusiveErrors.includes(code) ||
      !hasAcceptedJoinCommand(deviceId) ||
      !(yield* awaitLateConnection(deviceId))
    ) {
      yield* returnToOldNetwork(deviceId);
      return;
    }
    // Report success for both the network and the cloud, because screens follow them separately.
    const network = getApplianceRequestState(
      yield* select(({ Bluetooth }) => Bluetooth.registerAndConnectToWifiState),
      deviceId,
    );
    if (network?.error) yield* put(withMeta(actions.registerAndConnectToWifiSuccess(true), { deviceId }));
    yield* completeCloudConnection(deviceId);
  },
);

/**
 * Handles all failed attempts to connect an appliance to the cloud. If the appliance reaches the cloud after all, the
 * attempt counts as successful. Otherwise the appliance gets its old network back, even if the app was closed or the
 * user signed out meanwhile.
 */
export function* failedJoinSaga(): SagaGenerator<void> {
  const tasks = new Map<string, Task>();
  yield* takeEvery(actions.returnToOldNetworks, function* () {
    for (const [deviceId, { last_network }] of Object.entries(yield* select(btUniqueDeviceSelector))) {
      if (last_network) tasks.set(deviceId, yield* fork(returnToOldNetwork, deviceId, RETRY_PAUSE_MS));
    }
  });
  yield* takeEvery([actions.connectToCloud, actions.connectToCloudFailed], function* (action) {
    const { deviceId = '' } = getRequestIds(action);
    const earlier = tasks.get(deviceId);
    if (earlier) yield* cancel(earlier);
    if (!actions.connectToCloudFailed.match(action)) {
      clearAcceptedJoinCommand(deviceId);
      return;
    }
    tasks.set(deviceId, yield* fork(resolveFailedJoin, deviceId, action.payload.code));
  });
}
