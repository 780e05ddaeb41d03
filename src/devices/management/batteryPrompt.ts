import { call, put, select } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { DAY_MS } from '@/base/time/days';
import { batteryOptimization } from '@/platform/batteryOptimization';
import { globalPopupModalActionCreators } from '@/state/globalPopupModal/actions';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

const PAUSE_DAYS = 14;

/**
 * Asks the user from time to time to exempt the app from battery optimization. Without that, Android delays the
 * notifications of cooks that only this phone can receive. Never throws.
 */
export function* handleBatteryOptimization() {
  try {
    if (!(yield* call(batteryOptimization.BatteryOptEnabled))) return;
    const lastOpened = yield* select((state) => state.GlobalPopupModal.batteryOptimizationLastOpened);
    const days = lastOpened ? Math.trunc((Date.now() - Date.parse(lastOpened)) / DAY_MS) : undefined;
    if (days !== undefined && days <= PAUSE_DAYS) return;
    modalPortal.show('BatteryOptimizationModal');
    yield* put(globalPopupModalActionCreators.setBatteryOptimizationOpened());
  } catch (error) {
    workerLog.error('handleBatteryOptimization error', error);
  }
}
