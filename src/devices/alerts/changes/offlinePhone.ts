/*
 * Watches for the phone going offline, lists the running oven cooks at that moment and waits for
 * the planned end of each. If the phone is still offline by then and the cook is still relevant,
 * an alert is shown, and it is removed once the phone is online. Each offline period starts with a
 * new list.
 */
import { all, call, delay, put, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { smartToafTypes } from '@/base/catalogue/appliances';
import { DISCONNECTION_GRACE_MS } from '@/devices/alerts/cookErrors/cookError';
import { hasNoTimeLeft } from '@/devices/cooks/ovenEnd';
import { getExpectedCookEnd, getOutcomeExpiry } from '@/devices/cooks/tracking/expectedEnd';
import { modelNumberSelector } from '@/state/device/selectors';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { networkActionCreators } from '@/state/network/actions';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { CookConnection, cookConnectionSelector } from '@/state/process/cookConnection';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

const { processErrorMessage } = globalErrorActionCreators;
const code = 'phone_offline_at_end';

/**
 * Compares with `false`, so a reachability that isn't known yet doesn't count as offline.
 */
const isOffline = (state: RootState) => isInternetReachableSelector(state) === false;

/** Returns the running cooks of ovens, each with the time in ms until its planned end, according to the last report. */
function listEnds(state: RootState, now: number) {
  return Object.entries(uniqueProcessesSelector(state)).flatMap(([sessionId, process]) => {
    const { deviceId = '', cookingSessions: [cook] = [] } = process;
    const isOven = smartToafTypes.includes(modelNumberSelector(state, { deviceId }));
    if (!isOven || !cook || hasNoTimeLeft(cook)) return [];
    const end = getExpectedCookEnd(state, process);
    return end ? { sessionId, deviceId, leftMs: end.at - now } : [];
  });
}

/**
 * Checked again when the alert is due, because the list dates from the start of the offline period
 * and the cook may since have gone or expired.
 */
function isAlertRelevant(state: RootState, sessionId: string, now: number): boolean {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  if (!process?.cookingSessions || now >= getOutcomeExpiry(state, process, now)) return false;
  return cookConnectionSelector(state, { deviceId: process.deviceId }) === CookConnection.PhoneOffline;
}

/**
 * Returns `true` so that `isBack` is truthy in the race. The loop is needed because network
 * updates also arrive while the phone stays offline.
 */
function* waitUntilOnline(): SagaGenerator<true> {
  while (yield* select(isOffline)) yield* take(networkActionCreators.setNetInfo);
  return true;
}

function* showAlertAtEnd({ sessionId, deviceId, leftMs }: ReturnType<typeof listEnds>[number]) {
  // An end that is near or already past still gets the grace period: with 3 seconds left, the wait
  // is as long as with none.
  const timeout = delay(Math.max(leftMs, DISCONNECTION_GRACE_MS));
  const { isBack } = yield* race({ isDue: timeout, isBack: call(waitUntilOnline) });
  if (isBack || !(yield* select(isAlertRelevant, sessionId, Date.now()))) return;
  yield* put(processErrorMessage({ code, deviceId }));
  yield* call(waitUntilOnline);
  yield* put(processErrorMessage({ code, deviceId, removeFlag: true }));
}

/**
 * Shows an alert when an oven's cook should be done while the phone has no network. The oven continues without the
 * phone, and nothing else would notify the user.
 */
export function* showOvenEndsWhileOffline(): SagaGenerator<void> {
  for (;;) {
    while (!(yield* select(isOffline))) yield* take(networkActionCreators.setNetInfo);
    const expectedEnds = yield* select(listEnds, Date.now());
    // waitUntilOnline keeps this step open even if no oven is cooking. Without it, an empty list
    // would finish at once and the outer loop would spin while the phone is offline.
    yield* all([call(waitUntilOnline), ...expectedEnds.map((end) => call(showAlertAtEnd, end))]);
  }
}
