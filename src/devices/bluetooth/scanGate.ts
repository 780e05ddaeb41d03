import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { workerLog } from '@/base/log';
import { SCREENS, type ScreenName, SKIP_BT_AUTO_CONNECT_SCREENS } from '@/navigation/screens';
import { yieldAndroidBluetoothRequirements } from '@/state/app/bluetoothRequirements';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { deviceBtStateSelector } from '@/state/bluetooth/selectors';
import { deviceCookControlDeviceId, modelNumberSelector } from '@/state/device/selectors';
import { hasProcessSelector } from '@/state/process/selectors';
import { screenLocationSelector } from '@/state/screen/selectors';
import type { RootState } from '@/state/slices';

let recipeModelSelector: (state: RootState) => string | undefined = () => undefined;

/**
 * Sets the selector for the model of the first appliance that the recipe in the foreground uses. The code for guided
 * cooking provides this selector.
 */
export function provideRecipeModel(selector: typeof recipeModelSelector): void {
  recipeModelSelector = selector;
}

/**
 * Whether to skip automatic scans and reconnections now, because they would slow down a set-up or a cooker's responses.
 * Set `isForCook` to ignore these two reasons: without its connection to this phone, the hub may be unable to alert the
 * user.
 */
export function* shouldSkipScan({ isForCook = false } = {}): SagaGenerator<boolean> {
  try {
    const screen = yield* select(screenLocationSelector);
    if (!isForCook && SKIP_BT_AUTO_CONNECT_SCREENS.includes(screen as ScreenName)) return true;
    if ((yield* select(deviceBtStateSelector)) !== 'on') return true;
    if (!(yield* yieldAndroidBluetoothRequirements())) return true;
    if (screen !== SCREENS.GUIDED_COOKING || isForCook) return false;
    return smartCookerTypes.includes((yield* select(recipeModelSelector)) ?? '');
  } catch (error) {
    workerLog.error('shouldSkipScan error:', error);
    return false;
  }
}

/** Whether the visible screen shows probes whose readings come only from their advertisements. */
function showsProbes(state: RootState): boolean {
  const screen = screenLocationSelector(state);
  if (screen === SCREENS.COOK_CONTROL_MAIN) return true;
  const deviceId = deviceCookControlDeviceId(state);
  if (screen !== SCREENS.COOKER_CONTROL || !deviceId) return false;
  const isHub = thermometerTypes.includes(modelNumberSelector(state, { deviceId }));
  return isHub && !hasProcessSelector(state, { deviceId });
}

/** Restarts the scan for probes if the visible screen needs it, for example after a connection has ended the scan. */
export function* resumeScanning(): SagaGenerator<void> {
  try {
    const shouldScan = yield* select((state) => !state.Bluetooth.isScanProbe && showsProbes(state));
    if (shouldScan) yield* put(actions.scanProbes());
  } catch (error) {
    workerLog.error('resumeScanning error:', error);
  }
}
