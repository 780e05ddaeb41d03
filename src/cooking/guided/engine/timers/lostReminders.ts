import { select, takeEvery } from 'typed-redux-saga';
import { concerning } from '@/state/access/concerning';
import { guarded } from '@/state/access/guarded';
import { deviceActionCreators } from '@/state/device/actions';
import { getReminderTime } from '@/state/globalTimer/reminderTime';
import { allTimersSelector } from '@/state/globalTimer/selectors';
import { isTimerHeardSelector } from '@/state/guidedCooking/heardRecipe';
import type { RootState } from '@/state/slices';
import { wifiActionCreators } from '@/state/wifi/actions';
import { registerTimerNotification } from './timerReminder';

/** The timers of which the phone's diary tells as of ones that nobody hears. */
const told = new Set<string>();

/** The timers that are lost now and weren't, or are back. */
const findChanged = (state: RootState) =>
  Object.entries(allTimersSelector(state)).flatMap(([guidedId, timers]) =>
    Object.values(timers).flatMap((timer) => {
      const isLost = !!getReminderTime(timer) && !isTimerHeardSelector(state, { guidedId, timer });
      return isLost === told.has(timer.timerId) ? [] : { guidedId, timer, isLost };
    }),
  );

const rewriteReminders = guarded('rewriteReminders error:', function* () {
  for (const { guidedId, timer, isLost } of findChanged(yield* select())) {
    const { timerId } = timer;
    if (isLost) told.add(timerId);
    else told.delete(timerId);
    const duration = (getReminderTime(timer) ?? 0) - Date.now();
    // One that has rung stays as it is.
    if (duration > 0) yield* registerTimerNotification({ guidedId, timerId, duration });
  }
});

/** A reminder is written when its timer starts, and has to say something else once the appliance is lost. */
export function* followLostTimers() {
  const isNews = (state: RootState) => findChanged(state).length > 0;
  yield* takeEvery(concerning(deviceActionCreators.updateDevice.match, isNews), rewriteReminders);
  yield* takeEvery(wifiActionCreators.setWifiState, rewriteReminders);
}
