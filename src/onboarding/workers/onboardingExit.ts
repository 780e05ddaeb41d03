import { call, put, race, select, take, takeEvery } from 'typed-redux-saga';
import { smartToafTypes } from '@/base/catalogue/appliances';
import { navigationLog } from '@/base/log';
import { navigationService } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { takePayload } from '@/state/access/outcome';
import { appActionCreators } from '@/state/app/actions';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { btUniqueDeviceSelector } from '@/state/bluetooth/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import type { RootState } from '@/state/slices';
import { getOldNetwork } from './oldNetwork';

/** Closes the onboarding when it succeeds or fails. Other sagas wait for the same actions. */
export function* onboardingExitSaga() {
  yield* takeEvery(bluetooth.onboardingSuccess, onboardingSuccess);
  yield* takeEvery(bluetooth.onboardingFailed, onboardingFailed);
}

function* onboardingSuccess({ payload }: ReturnType<typeof bluetooth.onboardingSuccess>) {
  yield* leave(payload);
  yield* put(appActionCreators.requestCriticalAlertPermission());
}

function* onboardingFailed({ payload }: ReturnType<typeof bluetooth.onboardingFailed>) {
  const devices = yield* select(btUniqueDeviceSelector);
  const record = payload.deviceId ? devices[payload.deviceId] : undefined;
  // Whether the appliance can't be used without Wi-Fi. Such appliances are disconnected, so that the next attempt
  // starts from the beginning.
  const needsWifi =
    record?.is_wifi_required === true || smartToafTypes.includes(record?.device?.model_number ?? '');
  const returnsToOldNetwork = Boolean(record?.last_network);
  yield* leave({ ...payload, shouldDisconnect: needsWifi && !returnsToOldNetwork });
  if (needsWifi && returnsToOldNetwork) yield* disconnectLater(payload.deviceId ?? '');
}

/**
 * Disconnects an appliance after it has returned to its old network. Until then, the Bluetooth connection is needed for
 * the command to return.
 */
function* disconnectLater(deviceId: string) {
  const { isBack } = yield* race({
    isBack: call(function* () {
      while (yield* getOldNetwork(deviceId)) yield* take(bluetooth.updateDevice);
      return true;
    }),
    isSetUpAgain: takePayload(bluetooth.initializeWifiSetup, (request) => request.deviceId === deviceId),
  });
  if (isBack) yield* disconnect(deviceId);
}

/** Disconnects an appliance, because it couldn't be found again while it is connected. */
const disconnect = (deviceId: string | undefined) =>
  put(bluetooth.disconnect({ deviceId, removeBond: true, shouldBtReconnectFromDisconnect: false }));

interface Exit {
  navigation?: object;
  deviceId?: string;
  popToTop?: boolean;
  shouldDisconnect?: boolean;
}

interface Parent {
  canGoBack(): boolean;
  goBack(): void;
}

function* leave({ navigation, deviceId, popToTop = false, shouldDisconnect = false }: Exit) {
  try {
    const start = yield* select((state: RootState) => state.Device.connectState);
    yield* put(deviceActionCreators.clearConnectState());
    // Disconnect this appliance, not the one that was connected last: a hub may have reconnected automatically
    // meanwhile.
    if (shouldDisconnect) yield* disconnect(deviceId);
    if (!navigation) return;
    const parent = (navigation as { getParent?: () => Parent | undefined }).getParent?.();
    const hasOpener = popToTop || (Boolean(start.route) && start.route !== SCREENS.VERIFY_ACCOUNT);
    // Open the main screen if there is no screen below the onboarding. This happens if a link has opened the
    // onboarding, or if the page was reloaded.
    if (hasOpener && parent?.canGoBack()) parent.goBack();
    else navigationService.resetRoot({ index: 0, routes: [{ name: SCREENS.MAIN }] });
  } catch (error) {
    navigationLog.error('Failed to close the onboarding:', error);
  }
}
