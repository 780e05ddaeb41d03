import { shallowEqual } from 'react-redux';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import { secondsToTime } from '@/base/time/durations';
import { getTimeInSecond } from '@/base/time/timestamps';
import { useAppSelector } from '@/state/access/hooks';
import {
  cookingTimeSelector,
  cookReportTimeSelector,
  deviceDeviceStateSelector,
  operatingStateSelector,
  stateProgressPercentSelector,
  stateRemainingTimeSelector,
} from '@/state/device/selectors';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { processByDeviceIdSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { isCookerCooking, isOvenCooking } from './applianceStatus';
import {
  linkedApplianceStatusSelector,
  linkedDeviceIdSelector,
  recipeApplianceKindSelector,
} from './linkedAppliance';

/** Times of a cook, as last reported by its appliance. */
interface Report {
  isSmartCooker: boolean;
  isDeviceCooking: boolean;
  isDeviceFinished: boolean;
  canAdjustTime: boolean;
  /** Whether the remaining time has stopped counting down. */
  isStopped: boolean;
  /** Remaining time, in seconds. */
  reported: number;
  /** Time of the report, in ms. */
  reportedAt: number;
  percent: number;
  /** Length of a cooker's whole cook, in seconds. 0 for ovens. */
  cookingTime: number;
}

function readCooker(state: RootState, deviceId: string): Report {
  const device = { deviceId };
  const operatingState = operatingStateSelector(state, device);
  return {
    isSmartCooker: true,
    isDeviceCooking: isCookerCooking(operatingState),
    isDeviceFinished: operatingState === OPERATING_STATE.DONE,
    canAdjustTime: operatingState === OPERATING_STATE.COOKING,
    isStopped: operatingState === OPERATING_STATE.STOP,
    reported: stateRemainingTimeSelector(state, device),
    reportedAt: cookReportTimeSelector(state, device),
    percent: stateProgressPercentSelector(state, device),
    cookingTime: cookingTimeSelector(state, device) ?? 0,
  };
}

function readOven(root: RootState, deviceId: string): Report {
  const { applianceSession, cookingSessions, timestamp } =
    processByDeviceIdSelector(root, { deviceId }) ?? {};
  const [cook] = cookingSessions ?? [];
  const state = applianceSession?.state;
  return {
    isSmartCooker: false,
    isDeviceCooking: isOvenCooking({ state, deviceState: deviceDeviceStateSelector(root, { deviceId }) }),
    isDeviceFinished: state === ApplianceSessionState.DONE,
    canAdjustTime: state === ApplianceSessionState.COOKING,
    isStopped: false,
    reported: cook?.state_remaining_time ?? 0,
    reportedAt: timestamp ?? 0,
    percent: cook?.state_progress_percent ?? 0,
    cookingTime: 0,
  };
}

/** Returns how many seconds remain at the time `now`, which is in ms. Negative if the time has run out. */
function getRemainingTime(report: Report, now: number): number {
  const { isDeviceCooking, isStopped, reported, reportedAt } = report;
  // Return 0 for the very long time that appliances report while they don't know the right one.
  if (!isDeviceCooking || reported >= VALID_COOK_TIME_LIMIT_SEC) return 0;
  if (reported === 0 || isStopped) return reported;
  const clock = { remainingSecond: reported, currentTimestamp: now, stateTimestamp: reportedAt };
  return getTimeInSecond(clock) ?? 0;
}

/** Returns the times of the recipe's appliance. They count down between two reports. */
export function useDeviceCookingTime() {
  const report = useAppSelector((state) => {
    const read = recipeApplianceKindSelector(state) === 'cooker' ? readCooker : readOven;
    // Show no time if the appliance is disconnected or cooks something else.
    return read(
      state,
      linkedApplianceStatusSelector(state) === 'connected' ? linkedDeviceIdSelector(state) : '',
    );
  }, shallowEqual);
  const isRunning = !report.isStopped && getRemainingTime(report, Date.now()) > 0;
  const remainingTime = getRemainingTime(report, useActiveClock(isRunning) ?? Date.now());

  const { isSmartCooker, isDeviceCooking, isDeviceFinished, canAdjustTime, percent, cookingTime } = report;
  const progress = 1 - percent / 100;
  const ovenTime = percent > 0 && progress > 0 && remainingTime > 0 ? remainingTime / progress : 0;
  return {
    isSmartCooker,
    isDeviceCooking,
    isDeviceFinished,
    canAdjustTime,
    hasDeviceTime: remainingTime > 0,
    remainingTime,
    totalTime: isSmartCooker ? cookingTime : ovenTime,
    /** Remaining part of the cook, from 1 to 0. */
    progress,
    formattedTime: remainingTime === 0 ? undefined : secondsToTime(remainingTime, { showAllTime: false }),
    reading: { remainingTime: report.reported, processTimestamp: report.reportedAt },
  };
}
