import { all, call, delay, put, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { smartToafTypes } from '@/base/catalogue/appliances';
import { LOSS_PATIENCE_MS } from '@/devices/alerts/cookErrors/cookTrouble';
import { hasNoTimeLeft } from '@/devices/cooks/ovenEnd';
import { getNewsEnd, getPlannedEnd } from '@/devices/cooks/tracking/plannedEnd';
import { modelNumberSelector } from '@/state/device/selectors';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { networkActionCreators } from '@/state/network/actions';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { CookLink, cookLinkSelector } from '@/state/process/heard';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

const { processErrorMessage } = globalErrorActionCreators;
const code = 'phone_offline_at_end';

const isOffline = (state: RootState) => isInternetReachableSelector(state) === false;

/** What ovens cook, and in how many ms that was to be done, by their last word. */
function listEnds(state: RootState, now: number) {
  return Object.entries(uniqueProcessesSelector(state)).flatMap(([sessionId, process]) => {
    const { deviceId = '', cookingSessions: [cook] = [] } = process;
    const isOven = smartToafTypes.includes(modelNumberSelector(state, { deviceId }));
    if (!isOven || !cook || hasNoTimeLeft(cook)) return [];
    const end = getPlannedEnd(state, process);
    return end ? { sessionId, deviceId, leftMs: end.at - now } : [];
  });
}

function isNews(state: RootState, sessionId: string, now: number): boolean {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  if (!process?.cookingSessions || now >= getNewsEnd(state, process, now)) return false;
  return cookLinkSelector(state, { deviceId: process.deviceId }) === CookLink.PhoneOffline;
}

function* isBackOnline(): SagaGenerator<true> {
  while (yield* select(isOffline)) yield* take(networkActionCreators.setNetInfo);
  return true;
}

function* tellAtEnd({ sessionId, deviceId, leftMs }: ReturnType<typeof listEnds>[number]) {
  const isDue = delay(Math.max(leftMs, LOSS_PATIENCE_MS));
  const { isBack } = yield* race({ isDue, isBack: call(isBackOnline) });
  if (isBack || !(yield* select(isNews, sessionId, Date.now()))) return;
  yield* put(processErrorMessage({ code, deviceId }));
  yield* call(isBackOnline);
  yield* put(processErrorMessage({ code, deviceId, removeFlag: true }));
}

/** An oven cooks on by itself while the phone has no network. People hear of that once the food was to be done, as nothing else calls them. */
export function* followOfflinePhone(): SagaGenerator<void> {
  for (;;) {
    while (!(yield* select(isOffline))) yield* take(networkActionCreators.setNetInfo);
    const ends = yield* select(listEnds, Date.now());
    yield* all([call(isBackOnline), ...ends.map((end) => call(tellAtEnd, end))]);
  }
}
