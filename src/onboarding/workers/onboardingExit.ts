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

/** A way out of the onboarding ends it for every worker that waits for it. */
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
  // Without Wi-Fi these are of no use: the next attempt begins anew.
  const needsWifi =
    record?.is_wifi_required === true || smartToafTypes.includes(record?.device?.model_number ?? '');
  const goesBack = Boolean(record?.last_network);
  yield* leave({ ...payload, shouldDisconnect: needsWifi && !goesBack });
  if (needsWifi && goesBack) yield* disconnectLater(payload.deviceId ?? '');
}

/** One that goes back to its old network is told so over this link. */
function* disconnectLater(deviceId: string) {
  const { isBack } = yield* race({
    isBack: call(function* () {
      while (yield* getOldNetwork(deviceId)) yield* take(bluetooth.updateDevice);
      return true;
    }),
    isSetUpAnew: takePayload(bluetooth.initializeWifiSetup, (request) => request.deviceId === deviceId),
  });
  if (isBack) yield* disconnect(deviceId);
}

/** While an appliance is connected, nobody finds it. */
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
    // Not the one that was connected last: a hub may have come back by itself meanwhile.
    if (shouldDisconnect) yield* disconnect(deviceId);
    if (!navigation) return;
    const parent = (navigation as { getParent?: () => Parent | undefined }).getParent?.();
    const hasOpener = popToTop || (Boolean(start.route) && start.route !== SCREENS.VERIFY_ACCOUNT);
    // After a link or a reload nothing lies under the onboarding.
    if (hasOpener && parent?.canGoBack()) parent.goBack();
    else navigationService.resetRoot({ index: 0, routes: [{ name: SCREENS.MAIN }] });
  } catch (error) {
    navigationLog.error('The onboarding did not close:', error);
  }
}
