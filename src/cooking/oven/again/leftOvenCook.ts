import { APPLIANCE_COOKING_STATE, ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { tellOfStart } from '@/cooking/presets/tellOfStart';
import { SCREENS } from '@/navigation/screens';
import { getStore } from '@/state/access/store';
import { applianceStateSelector } from '@/state/process/selectors';
import { screenLocationSelector } from '@/state/screen/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

export interface SentOvenCook {
  deviceId: string;
  sessionId: string;
}

/** How long an oven that has taken a cook may need to say what it does with it. */
const REPORT_MS = 30_000;

/**
 * For somebody who has left while an oven took their cook: wherever they are, they hear that it has begun, or are asked to press
 * Start on the oven.
 */
export function followLeftOvenCook({ deviceId, sessionId }: SentOvenCook): void {
  const store = getStore();
  function look() {
    const state = store.getState();
    const doing = applianceStateSelector(state, { processId: sessionId }) ?? '';
    const isWaiting = doing === ApplianceSessionState.ATTENDED_BLOCK;
    if (!isWaiting && !APPLIANCE_COOKING_STATE.includes(doing)) return;
    stop();
    // The oven's own screen asks, too.
    if (screenLocationSelector(state) === SCREENS.OVEN_CONTROL) return;
    if (!isWaiting) return tellOfStart();
    modalPortal.show('AttendedCookDrawer', { deviceId, shouldPostHistory: true, onSuccess: tellOfStart });
  }
  const unsubscribe = store.subscribe(look);
  const timer = setTimeout(unsubscribe, REPORT_MS);
  function stop() {
    unsubscribe();
    clearTimeout(timer);
  }
  look();
}
