import { select, takeEvery } from 'typed-redux-saga';
import { matchReports } from '@/state/access/matchReports';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { deviceActionCreators } from '@/state/device/actions';
import { getReminderTime } from '@/state/globalTimer/reminderTime';
import { allTimersSelector } from '@/state/globalTimer/selectors';
import { isTimerCurrentSelector } from '@/state/guidedCooking/recipeConnection';
import type { RootState } from '@/state/slices';
import { wifiActionCreators } from '@/state/wifi/actions';
import { registerTimerNotification } from './timerReminder';

/** Ids of timers whose notification says that their appliance is disconnected. */
const offlineTimerIds = new Set<string>();

/** Returns the timers whose appliance has disconnected or reconnected since their notification was scheduled. */
const findChangedTimers = (state: RootState) =>
  Object.entries(allTimersSelector(state)).flatMap(([guidedId, timers]) =>
    Object.values(timers).flatMap((timer) => {
      const isLost = !!getReminderTime(timer) && !isTimerCurrentSelector(state, { guidedId, timer });
      return isLost === offlineTimerIds.has(timer.timerId) ? [] : { guidedId, timer, isLost };
    }),
  );

const rewriteReminders = withErrorLogging('rewriteReminders error:', function* () {
  for (const { guidedId, timer, isLost } of findChangedTimers(yield* select())) {
    const { timerId } = timer;
    if (isLost) offlineTimerIds.add(timerId);
    else offlineTimerIds.delete(timerId);
    const duration = (getReminderTime(timer) ?? 0) - Date.now();
    // Rewrite only notifications that haven't been shown yet.
    if (duration > 0) yield* registerTimerNotification({ guidedId, timerId, duration });
  }
});

/** Rewrites the notifications of timers when their appliance disconnects or reconnects. */
export function* offlineReminderSaga() {
  const hasChangedTimers = (state: RootState) => findChangedTimers(state).length > 0;
  yield* takeEvery(matchReports(deviceActionCreators.updateDevice.match, hasChangedTimers), rewriteReminders);
  yield* takeEvery(wifiActionCreators.setWifiState, rewriteReminders);
}
