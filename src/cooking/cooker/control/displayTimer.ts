/*
 * Turns a cooker's report into a percentage, a clock time or a fixed word, depending on the
 * operating state. The seconds come from `getTimerSeconds`, which takes the report's age into
 * account.
 */
import { OPERATING_STATE, PRESSURE_RELEASE } from '@/base/catalogue/cookerCodes';
import { getTimerSeconds, type ReportedProgress } from '@/base/catalogue/cookerStatus';
import { secondsToTime } from '@/base/time/durations';

/** Returns the text of the cooker's timer at the time `now`, in ms. */
export function getDisplayTimer(
  state: ReportedProgress,
  now: number,
  formatPercent = (percent: number) => `${percent}%`,
): string {
  const { operating_state, state_progress_percent: percent = 0, pres_release = 0 } = state;
  const seconds = getTimerSeconds(state, now);
  switch (operating_state) {
    case OPERATING_STATE.PREHEAT_DONE:
      return formatPercent(100);
    case OPERATING_STATE.RELEASE_PRESSURE:
      if (pres_release === PRESSURE_RELEASE.NATURAL) return 'Ongoing';
      // Without seconds, the reported percentage takes over, or 0 if there is none: 11 s into a
      // release the text is "0%".
      return seconds === undefined ? formatPercent(percent) : secondsToTime(seconds);
    case OPERATING_STATE.BUILD_PRESSURE:
    case OPERATING_STATE.PREHEATING:
      return formatPercent(percent);
    default:
      return secondsToTime(seconds);
  }
}
