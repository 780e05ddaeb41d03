import { call, put, select, takeEvery } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { isRecent } from '@/base/time/isRecent';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { USERS_SERVICE } from '@/cloud/rest/users';
import { awaitReportedCook } from '@/devices/cooks/tracking/awaitReportedCook';
import { checkConnectivity } from '@/devices/protocol/connectivity';
import { waitForForeground } from '@/platform/appState/waitForForeground';
import { sentryCaptureException } from '@/platform/crashReporting';
import { liveActivities } from '@/platform/liveActivities';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import type { SessionId } from '@/state/device/cookReports';
import { recordedInternalTempSelector } from '@/state/device/selectors';
import { retryUntilSuccess } from '@/state/network/retryUntilSuccess';
import { processActionCreators as actions } from '@/state/process/actions';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { getActivityAttributes, getActivityContentState, logLiveActivityStartAttempt } from './content';
import { getLiveActivityId } from './getLiveActivityId';
import { addThermometerProgress } from './progress';

/**
 * Shortest time between two updates of an activity, in ms. Cooks change with every reading, but phones allow few
 * updates.
 */
const UPDATE_PAUSE_MS = 15_000;

/** Age at which the phone ends an activity by itself, in ms. */
const LONGEST_ACTIVITY_MS = 8 * 3_600_000;

function* sendActivityState(activityId: string, activity_state: 'active' | 'dismissed') {
  yield* fetchApi({
    ...USERS_SERVICE,
    functionName: 'updateLiveActivity',
    functionParams: [activityId, { activity_state }],
  });
}

function report(functionName: string, error: unknown) {
  workerLog.error(`${functionName} error:`, error);
  sentryCaptureException({ error, tags: { functionName } });
}

const forget = (sessionId: SessionId) =>
  put(
    actions.updateUniqueProcess({
      sessionId,
      process: { liveActivityId: undefined, liveActivityAt: undefined },
    }),
  );

function* startActivity(cook: CookProcess, isJoinedCook: boolean) {
  const { deviceId = '' } = cook;
  const isBluetoothOnly = (yield* checkConnectivity({ deviceId })) === 'bluetooth';
  logLiveActivityStartAttempt({ process: cook, isJoinedCook, isBluetoothOnly });
  if (!liveActivities.isLiveActivitiesEnabled()) return undefined;
  const attributes = yield* getActivityAttributes(cook);
  const content = yield* getActivityContentState(cook, isJoinedCook);
  if (!attributes || !content) return undefined;
  return (yield* call(liveActivities.start, attributes, content))?.activityId;
}

export function* startSessionLiveActivity({
  payload: { sessionId, isJoinedCook = false },
}: ReturnType<typeof actions.startSessionLiveActivity>) {
  if (!liveActivities.isSupported) {
    workerLog.info('Live activity is not supported');
    return;
  }
  try {
    const reported = yield* awaitReportedCook(sessionId);
    if (!reported) return;
    // Wait until the app is open. An iPhone refuses to start an activity while the app is in the background.
    if (!getLiveActivityId(sessionId, reported)) yield* call(waitForForeground);
    const cook = yield* select(uniqueProcessSelector, { processId: sessionId });
    if (!cook || cook.liveActivityId) return;
    const known = getLiveActivityId(sessionId, cook);
    const activityId = known ?? (yield* startActivity(cook, isJoinedCook));
    if (!activityId) return;
    if (!(yield* select(uniqueProcessSelector, { processId: sessionId }))) {
      // End the activity again if the cook has ended meanwhile.
      yield* call(liveActivities.end, activityId);
      return;
    }
    const liveActivityAt = known ? undefined : Date.now();
    const process = { liveActivityId: activityId, liveActivityAt, isJoinedCook };
    yield* put(actions.updateUniqueProcess({ sessionId, process }));
    // The phone may still be offline. Repeat this until the cloud knows the activity, or the cook no longer has it.
    yield* retryUntilSuccess(() => sendActivityState(activityId, 'active'), {
      *isStillNeeded() {
        const current = yield* select(uniqueProcessSelector, { processId: sessionId });
        return current?.liveActivityId === activityId;
      },
      onFailure: (error) => report('startSessionLiveActivity', error),
    });
  } catch (error) {
    report('startSessionLiveActivity', error);
  }
}

export function* stopSessionLiveActivity({
  payload: { sessionId },
}: ReturnType<typeof actions.stopSessionLiveActivity>) {
  try {
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    const activityId = getLiveActivityId(sessionId, process);
    if (!activityId) {
      workerLog.info(`No live activity id found for session: ${sessionId}`);
      return;
    }
    yield* call(liveActivities.end, activityId);
    yield* forget(sessionId);
  } catch (error) {
    report('stopSessionLiveActivity', error);
  }
}

/**
 * Reports to the cloud which activities the user has dismissed, so that it stops updating them. An activity that the
 * phone ended because of its age wasn't dismissed: its cook gets a new one.
 */
export const updateDismissedLiveActivities = withErrorLogging(
  'updateDismissedLiveActivities error:',
  function* () {
    const shown = liveActivities.getLiveActivities().filter(({ state }) => state !== 'dismissed');
    for (const [sessionId, cook] of Object.entries(yield* select(uniqueProcessesSelector))) {
      const { liveActivityId, createdAt = Date.now(), liveActivityAt = createdAt, isJoinedCook } = cook;
      if (!liveActivityId || shown.some(({ id }) => id === liveActivityId)) continue;
      yield* call(liveActivities.end, liveActivityId);
      const isOutlived = Date.now() - liveActivityAt >= LONGEST_ACTIVITY_MS;
      if (isOutlived) {
        yield* forget(sessionId);
        yield* put(actions.startSessionLiveActivity({ sessionId, isJoinedCook }));
      }
      try {
        yield* sendActivityState(liveActivityId, 'dismissed');
        if (!isOutlived) yield* forget(sessionId);
      } catch (error) {
        // Continue with the other cooks. Without internet, this report is sent when the app is opened next.
        workerLog.warn('The cloud was not told of a live activity’s end:', error);
      }
    }
  },
);

export function* updateLiveActivities() {
  if (!liveActivities.isSupported) return;
  const lookedAt = new Map<string, number>();
  yield* takeEvery(actions.updateUniqueProcess, function* ({ payload: { sessionId, process: changes } }) {
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    const key = String(sessionId);
    if (!process || isRecent(lookedAt.get(key), UPDATE_PAUSE_MS, Date.now())) return;
    lookedAt.set(key, Date.now());
    // Nothing to update, as this change has only stored the id of a new activity.
    if (changes.liveActivityId) return;
    const { liveActivityId: id, isJoinedCook } = process;
    try {
      if (!id) {
        if (getLiveActivityId(sessionId, process))
          yield* put(actions.startSessionLiveActivity({ sessionId, isJoinedCook }));
        return;
      }
      const content = yield* getActivityContentState(process, !!isJoinedCook);
      if (!content) return;
      const recordedDataId = String(sessionId);
      const initialTemp = yield* select(recordedInternalTempSelector, { recordedDataId });
      yield* call(liveActivities.update, id, addThermometerProgress(content, process, initialTemp));
    } catch (error) {
      workerLog.error('A live activity was not updated:', error);
    }
  });
}
