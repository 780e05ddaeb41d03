import { put, select } from 'typed-redux-saga';
import { DAY_MS } from '@/base/time/days';
import { getCookSummary } from '@/devices/cooks/cookEnd';
import { parseCookingStateNotifications } from '@/devices/cooks/readAlertRules';
import { guarded } from '@/state/access/guarded';
import { processActionCreators as actions } from '@/state/process/actions';
import { sessionDetailBySessionIdSelector, uniqueProcessesSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { fetchGraph } from './sessionData';

/**
 * Looks for the end of a cook that its hub has forgotten while nobody listened. By what the phone heard last it may hardly have begun;
 * what the cloud has measured since says whether the food got as hot as it was to, or somebody has ended the cook before.
 */
export const findMissedEnd = guarded(
  'findMissedEnd error:',
  function* (sessionId: string, process: CookProcess) {
    const { probe_address: probeAddress, createdAt, cooking_state_notifications: rules } = process;
    const { removeTemp = process.target_temp, restTime } = parseCookingStateNotifications(rules);
    const now = Date.now();
    // Without one, the cook is a matter of days ago.
    const detail = yield* select(sessionDetailBySessionIdSelector, { sessionId });
    if (!probeAddress || !removeTemp || !detail || detail.showCookSummary) return;
    const { internal_temp: temperatures = [] } = yield* fetchGraph({
      sessionId,
      // The phone's clock may be wrong, and there is nothing but this cook.
      startTime: new Date((createdAt ?? now) - DAY_MS).toISOString(),
      endTime: new Date(now + DAY_MS).toISOString(),
      binnedTime: '60s',
    });
    if (!temperatures.some((temperature) => Number(temperature) >= removeTemp)) return;
    // Who cooks with the probe again is done with what it cooked before.
    const cooks = Object.values(yield* select(uniqueProcessesSelector));
    if (cooks.some(({ probe_address }) => probe_address === probeAddress)) return;
    const restingMinutes = restTime && Math.floor(restTime / 60);
    const summary = getCookSummary({ process, probeAddress, removeTemp, restingMinutes, now });
    yield* put(actions.updateSessionDetail({ sessionId, session: { ...summary, internalTemp: removeTemp } }));
  },
);
