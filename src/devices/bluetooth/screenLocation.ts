import { put, type SagaGenerator, select, takeLatest } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { screenActionCreators } from '@/state/screen/actions';
import { lastLocationSelector } from '@/state/screen/selectors';

/** Only these show what a scan finds. */
const BT_SCAN_SCREENS: readonly string[] = [
  SCREENS.COOK_CONTROL_MAIN,
  SCREENS.COOKER_CONTROL,
  SCREENS.SETUP_DEVICE,
  SCREENS.BLUETOOTH_PAIRING,
] satisfies ScreenName[];

function* setScreenLocation({
  payload: screen,
}: ReturnType<typeof screenActionCreators.setScreenLocation>): SagaGenerator<void> {
  try {
    const isScanning = yield* select(({ Bluetooth }) => Bluetooth.isScanProbe || Bluetooth.isScanDevice);
    if (isScanning && !BT_SCAN_SCREENS.includes(screen)) yield* put(bluetooth.stopScan());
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
