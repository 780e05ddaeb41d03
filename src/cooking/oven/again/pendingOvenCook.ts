import { APPLIANCE_COOKING_STATE, ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { showCookStarted } from '@/cooking/presets/showCookStarted';
import { SCREENS } from '@/navigation/screens';
import { getStore } from '@/state/access/store';
import { applianceStateSelector } from '@/state/process/selectors';
import { screenLocationSelector } from '@/state/screen/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

export interface SentOvenCook {
  deviceId: string;
  sessionId: string;
}

/** How long an oven may take to report what it does with an accepted cook, in ms. */
const REPORT_MS = 30_000;

/**
 * Follows a cook whose user left the page before the oven reported it. When the oven reports the cook, the app
 * announces on the current screen that it has begun, or asks the user to press Start on the oven.
 */
export function followPendingOvenCook({ deviceId, sessionId }: SentOvenCook): void {
  const store = getStore();
  function checkOvenState() {
    const state = store.getState();
    const ovenState = applianceStateSelector(state, { processId: sessionId }) ?? '';
    const isWaiting = ovenState === ApplianceSessionState.ATTENDED_BLOCK;
    if (!isWaiting && !APPLIANCE_COOKING_STATE.includes(ovenState)) return;
    stop();
    // Show nothing if the user is on the oven's page in the app, which already reports the start or asks the user to
    // press Start.
    if (screenLocationSelector(state) === SCREENS.OVEN_CONTROL) return;
    if (!isWaiting) return showCookStarted();
    modalPortal.show('AttendedCookDrawer', { deviceId, shouldPostHistory: true, onSuccess: showCookStarted });
  }
  const unsubscribe = store.subscribe(checkOvenState);
  const timer = setTimeout(unsubscribe, REPORT_MS);
  function stop() {
    unsubscribe();
    clearTimeout(timer);
  }
  checkOvenState();
}
