import { fork, takeEvery, takeLatest } from 'typed-redux-saga';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { checkIfAvailableAndConnect } from './availability';
import { connectToCloud, connectToWifi, registerAndConnectToWifi } from './cloudConnection';
import { connectAppliance } from './connectAppliance';
import { joinEndingSaga } from './joinEnding';
import { onboardingExitSaga } from './onboardingExit';
import { registerDevice, registerDeviceAndSubscribe } from './registration';
import { watchStep } from './steps';
import { followLostLinks, initializeWifiSetup, networkInfoTimer, wifiNetworkTimer } from './wifiSetup';

const exits = [actions.onboardingSuccess.type, actions.onboardingFailed.type];

/** Runs from a start to the next start, a stop or the end of the onboarding. */
function* watchTimers() {
  const { startWifiNetworkTimer, stopWifiNetworkTimer, startNetworkInfoTimer, stopNetworkInfoTimer } =
    actions;
  yield* takeLatest(
    [startWifiNetworkTimer.type, stopWifiNetworkTimer.type, ...exits],
    function* (action: { type: string }) {
      if (startWifiNetworkTimer.match(action)) yield* wifiNetworkTimer(action.payload);
    },
  );
  yield* takeLatest(
    [startNetworkInfoTimer.type, stopNetworkInfoTimer.type, ...exits],
    function* (action: { type: string }) {
      if (startNetworkInfoTimer.match(action)) yield* networkInfoTimer(action.payload);
    },
  );
}

/**
 * From the box to the first cook: finds out whether the person may add an appliance, and brings it to the account and the
 * cloud.
 */
export function* onboardingRootSaga() {
  // A person who begins anew waits no longer for the end of the last time.
  yield* takeLatest(deviceActionCreators.connect, connectAppliance);
  yield* fork(onboardingExitSaga);
  yield* fork(joinEndingSaga);
  yield* watchStep(
    actions.checkIfAvailableAndConnect,
    actions.checkIfAvailableAndConnectFailed,
    checkIfAvailableAndConnect,
  );
  yield* watchStep(actions.initializeWifiSetup, actions.initializeWifiSetupFailed, initializeWifiSetup);
  yield* fork(followLostLinks);
  yield* fork(watchTimers);
  // What is half registered is brought to its end.
  yield* takeEvery(actions.registerDevice, registerDevice);
  yield* watchStep(
    actions.registerDeviceAndSubscribe,
    actions.registerDeviceAndSubscribeFailed,
    registerDeviceAndSubscribe,
  );
  yield* watchStep(actions.connectToWifi, actions.connectToWifiFailed, connectToWifi);
  yield* watchStep(
    actions.registerAndConnectToWifi,
    actions.registerAndConnectToWifiFailed,
    registerAndConnectToWifi,
  );
  yield* watchStep(actions.connectToCloud, actions.connectToCloudFailed, connectToCloud);
}
