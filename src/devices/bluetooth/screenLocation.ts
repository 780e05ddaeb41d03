import { put, type SagaGenerator, select, takeLatest } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { BT_SCAN_SCREENS, SCREENS, type ScreenName } from '@/navigation/screens';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { screenActionCreators } from '@/state/screen/actions';
import { lastLocationSelector } from '@/state/screen/selectors';

function* setScreenLocation({
  payload: screen,
}: ReturnType<typeof screenActionCreators.setScreenLocation>): SagaGenerator<void> {
  try {
    const isScanning = yield* select(({ Bluetooth }) => Bluetooth.isScanProbe || Bluetooth.isScanDevice);
    if (isScanning && !BT_SCAN_SCREENS.includes(screen as ScreenName)) yield* put(bluetooth.stopScan());
    // A guided cook speaks to one appliance, which searches for others would disturb.
    if (screen === SCREENS.GUIDED_COOKING) yield* put(bluetooth.stopReconnect());
    if ((yield* select(lastLocationSelector)) === SCREENS.GUIDED_COOKING) {
      yield* put(bluetooth.reconnectBtForAll());
    }
  } catch (error) {
    workerLog.error('setScreenLocation error:', error);
  }
}

/** Fits scans and reconnections to the screen that shows. */
export function* screenLocationRootSaga() {
  yield* takeLatest(screenActionCreators.setScreenLocation, setScreenLocation);
}
