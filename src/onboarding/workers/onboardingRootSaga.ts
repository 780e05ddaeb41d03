import { fork, takeEvery, takeLatest } from 'typed-redux-saga';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { checkIfAvailableAndConnect } from './availability';
import { connectToCloud, connectToWifi, registerAndConnectToWifi } from './cloudConnection';
import { failedJoinSaga } from './failedJoinSaga';
import { onboardingExitSaga } from './onboardingExit';
import { registerDevice, registerDeviceAndSubscribe } from './registration';
import { runApplianceOnboarding } from './runApplianceOnboarding';
import { watchOnboardingStep } from './steps';
import { initializeWifiSetup, networkInfoTimer, watchDisconnects, wifiNetworkTimer } from './wifiSetup';

const exits = [actions.onboardingSuccess.type, actions.onboardingFailed.type];

/** Runs each timer until it is started again or stopped, or until the onboarding ends. */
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
 * Runs all sagas for adding an appliance. They check whether the user may add it, register it to their account and
 * connect it to the cloud.
 */
export function* onboardingRootSaga() {
  // A new request replaces the previous one, which then no longer waits for the end of its onboarding.
  yield* takeLatest(deviceActionCreators.connect, runApplianceOnboarding);
  yield* fork(onboardingExitSaga);
  yield* fork(failedJoinSaga);
  yield* watchOnboardingStep(
    actions.checkIfAvailableAndConnect,
    actions.checkIfAvailableAndConnectFailed,
    checkIfAvailableAndConnect,
  );
  yield* watchOnboardingStep(
    actions.initializeWifiSetup,
    actions.initializeWifiSetupFailed,
    initializeWifiSetup,
  );
  yield* fork(watchDisconnects);
  yield* fork(watchTimers);
  // Never cancelled, so that no appliance stays half registered.
  yield* takeEvery(actions.registerDevice, registerDevice);
  yield* watchOnboardingStep(
    actions.registerDeviceAndSubscribe,
    actions.registerDeviceAndSubscribeFailed,
    registerDeviceAndSubscribe,
  );
  yield* watchOnboardingStep(actions.connectToWifi, actions.connectToWifiFailed, connectToWifi);
  yield* watchOnboardingStep(
    actions.registerAndConnectToWifi,
    actions.registerAndConnectToWifiFailed,
    registerAndConnectToWifi,
  );
  yield* watchOnboardingStep(actions.connectToCloud, actions.connectToCloudFailed, connectToCloud);
}
