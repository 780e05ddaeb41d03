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

/** Guided cooking says with which model the recipe in the foreground is cooked first. */
export function provideRecipeModel(selector: typeof recipeModelSelector): void {
  recipeModelSelector = selector;
}

/**
 * Whether scans and reconnections that nobody asked for must not run now. Those for a hub with a cook are worth a
 * slower set-up, and a pot's slower answers: it may have nobody else to tell that the food is done.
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

/** Whether the visible screen shows probes whose readings only their advertisements bring. */
function showsProbes(state: RootState): boolean {
  const screen = screenLocationSelector(state);
  if (screen === SCREENS.COOK_CONTROL_MAIN) return true;
  const deviceId = deviceCookControlDeviceId(state);
  if (screen !== SCREENS.COOKER_CONTROL || !deviceId) return false;
  const isHub = thermometerTypes.includes(modelNumberSelector(state, { deviceId }));
  return isHub && !hasProcessSelector(state, { deviceId });
}

/** Takes up the scan for probes that the visible screen lacks, as when a connection has ended it. */
export function* resumeScanning(): SagaGenerator<void> {
  try {
    const isWanted = yield* select((state) => !state.Bluetooth.isScanProbe && showsProbes(state));
    if (isWanted) yield* put(actions.scanProbes());
  } catch (error) {
    workerLog.error('resumeScanning error:', error);
  }
}
