import { put, type SagaGenerator, select, takeLatest } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import {
  BT_SCAN_SCREENS,
  SCREENS,
  type ScreenName,
  SKIP_BT_AUTO_CONNECT_SCREENS,
} from '@/navigation/screens';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { screenActionCreators } from '@/state/screen/actions';
import { lastLocationSelector } from '@/state/screen/selectors';

const isSettingUp = (screen: string) => SKIP_BT_AUTO_CONNECT_SCREENS.includes(screen as ScreenName);

function* setScreenLocation({
  payload: screen,
}: ReturnType<typeof screenActionCreators.setScreenLocation>): SagaGenerator<void> {
  try {
    const isScanning = yield* select(({ Bluetooth }) => Bluetooth.isScanProbe || Bluetooth.isScanDevice);
    if (isScanning && !BT_SCAN_SCREENS.includes(screen as ScreenName)) yield* put(bluetooth.stopScan());
    // During a recipe, reconnect only hubs with a cook. Searching for other appliances would disturb the connection to
    // the one that the recipe uses.
    if (screen === SCREENS.GUIDED_COOKING) yield* put(bluetooth.reconnectBtForAll({ isOnlyForCooks: true }));
    const last = yield* select(lastLocationSelector);
    // Reconnect the hubs that disconnected during guided cooking or the set-up of an appliance. Nothing else does this.
    const isSetUp = isSettingUp(last) && !isSettingUp(screen);
    if (last === SCREENS.GUIDED_COOKING || isSetUp) yield* put(bluetooth.reconnectBtForAll());
  } catch (error) {
    workerLog.error('setScreenLocation error:', error);
  }
}

/** Adapts scans and reconnections to the visible screen. */
export function* screenLocationRootSaga() {
  yield* takeLatest(screenActionCreators.setScreenLocation, setScreenLocation);
}
