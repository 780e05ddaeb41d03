import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { retryUntilDelivered } from '@/cloud/rest/retryUntilDelivered';
import { processActionCreators as actions } from '@/state/process/actions';
import { getCookSummary } from '@/state/process/cookEnd';
import { CookOutcome } from '@/state/process/cookOutcome';
import { getHighestAlertTemperature } from '@/state/process/foodPeak';
import { parseCookingStateNotifications } from '@/state/process/readAlertRules';
import { sessionDetailBySessionIdSelector, uniqueProcessesSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { hasReachedFinalTemp } from './foodMeasurements';
import { isLeftOnHeat } from './foodOnHeat';

/**
 * Finds out whether food got done before its cook ended without a report, and keeps a summary if so. The cloud's
 * measurements decide. The phone's last report isn't enough: the cook may have hardly begun by then, or someone or an
 * empty battery may have ended it since.
 */
export function* keepSummaryIfDone(sessionId: string, process: CookProcess): SagaGenerator<boolean> {
  const { probe_address: probeAddress, cooking_state_notifications: rules } = process;
  if (!probeAddress || !(yield* select(sessionDetailBySessionIdSelector, { sessionId }))) return false;
  if (!(yield* retryUntilDelivered(() => hasReachedFinalTemp(sessionId, process)))) return false;
  // Don't keep a summary if the user has signed out, or cooks with the probe again.
  const cooks = Object.values(yield* select(uniqueProcessesSelector));
  const isProbeReused = cooks.some(({ probe_address }) => probe_address === probeAddress);
  if (isProbeReused || !(yield* select(sessionDetailBySessionIdSelector, { sessionId }))) return true;
  const removeTemp = getHighestAlertTemperature(process);
  const { restTime } = parseCookingStateNotifications(rules);
  const restingMinutes = restTime && Math.floor(restTime / 60);
  const summary = getCookSummary({ process, probeAddress, removeTemp, restingMinutes, now: Date.now() });
  const isOnHeat = yield* select(isLeftOnHeat, process);
  const session = { ...summary, internalTemp: removeTemp, isOnHeat, fate: CookOutcome.Done };
  yield* put(actions.updateSessionDetail({ sessionId, session }));
  return true;
}
