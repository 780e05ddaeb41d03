import { call, put, select } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { DAY_MS } from '@/base/time/days';
import { batteryOptimization } from '@/platform/batteryOptimization';
import { globalPopupModalActionCreators } from '@/state/globalPopupModal/actions';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

const PAUSE_DAYS = 14;

/**
 * Asks to exempt the app from saving the battery, now and then: else Android holds back notifications of a cook that
 * only this phone hears of. Never fails.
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
