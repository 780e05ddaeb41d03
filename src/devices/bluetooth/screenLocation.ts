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
    // A guided cook speaks to one appliance, which searches for others would disturb. Only hubs that cook themselves are worth that.
    if (screen === SCREENS.GUIDED_COOKING) yield* put(bluetooth.reconnectBtForAll({ isOnlyForCooks: true }));
    const last = yield* select(lastLocationSelector);
    // Nobody tries for the hubs that were lost while an appliance was set up.
    const isSetUp = isSettingUp(last) && !isSettingUp(screen);
    if (last === SCREENS.GUIDED_COOKING || isSetUp) yield* put(bluetooth.reconnectBtForAll());
  } catch (error) {
    workerLog.error('setScreenLocation error:', error);
  }
}

/** Fits scans and reconnections to the screen that shows. */
export function* screenLocationRootSaga() {
  yield* takeLatest(screenActionCreators.setScreenLocation, setScreenLocation);
}
