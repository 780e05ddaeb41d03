import { call, put, select, takeEvery } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { isRecent } from '@/base/time/isRecent';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { USERS_SERVICE } from '@/cloud/rest/users';
import { awaitProcess } from '@/devices/cooks/tracking/awaitProcess';
import { checkConnectivity } from '@/devices/protocol/connectivity';
import { waitForFront } from '@/platform/appState/waitForFront';
import { sentryCaptureException } from '@/platform/crashReporting';
import { liveActivities } from '@/platform/liveActivities';
import { guarded } from '@/state/access/guarded';
import type { SessionId } from '@/state/device/cookReports';
import { recordedInternalTempSelector } from '@/state/device/selectors';
import { untilAnswered } from '@/state/network/untilAnswered';
import { processActionCreators as actions } from '@/state/process/actions';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { getActivityAttributes, getActivityContentState, logLiveActivityStartAttempt } from './content';
import { getActivityId } from './getActivityId';
import { showProgress } from './progress';

/** Cooks change with every reading; the phone allows an activity few updates. */
const UPDATE_PAUSE_MS = 15_000;

/** After this time the phone ends an activity by itself. */
const LONGEST_ACTIVITY_MS = 8 * 3_600_000;

function* tellUserService(activityId: string, activity_state: 'active' | 'dismissed') {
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
    const reported = yield* awaitProcess(sessionId);
    if (!reported) return;
    // An iPhone refuses the activity of an app that nobody sees, as when the person started the cook and put the phone away.
    if (!getActivityId(sessionId, reported)) yield* call(waitForFront);
    const cook = yield* select(uniqueProcessSelector, { processId: sessionId });
    if (!cook || cook.liveActivityId) return;
    const known = getActivityId(sessionId, cook);
    const activityId = known ?? (yield* startActivity(cook, isJoinedCook));
    if (!activityId) return;
    if (!(yield* select(uniqueProcessSelector, { processId: sessionId }))) {
      // The cook has ended meanwhile.
      yield* call(liveActivities.end, activityId);
      return;
    }
    const liveActivityAt = known ? undefined : Date.now();
    const process = { liveActivityId: activityId, liveActivityAt, isJoinedCook };
    yield* put(actions.updateUniqueProcess({ sessionId, process }));
    // A cook in a garden has its activity before the phone is back on the internet.
    yield* untilAnswered(() => tellUserService(activityId, 'active'), {
      *isWanted() {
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
    const activityId = getActivityId(sessionId, process);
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
 * Tells the cloud of the activities that somebody has put away, so that it updates them no more. One that has grown too old for
 * the phone was put away by nobody: its cook gets another.
 */
export const updateDismissedLiveActivities = guarded('updateDismissedLiveActivities error:', function* () {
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
      yield* tellUserService(liveActivityId, 'dismissed');
      if (!isOutlived) yield* forget(sessionId);
    } catch (error) {
      // Somebody cooks without internet. The cloud hears of it when the app is opened next, and the other cooks go on.
      workerLog.warn('The cloud was not told of a live activity’s end:', error);
    }
  }
});

/** Shows each cook as it is while the app runs. */
export function* followCooks() {
  if (!liveActivities.isSupported) return;
  const lookedAt = new Map<string, number>();
  yield* takeEvery(actions.updateUniqueProcess, function* ({ payload: { sessionId, process: changes } }) {
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    const key = String(sessionId);
    if (!process || isRecent(lookedAt.get(key), UPDATE_PAUSE_MS, Date.now())) return;
    lookedAt.set(key, Date.now());
    // It has just begun, and shows the cook as it is.
    if (changes.liveActivityId) return;
    const { liveActivityId: id, isJoinedCook } = process;
    try {
      if (!id) {
        if (getActivityId(sessionId, process))
          yield* put(actions.startSessionLiveActivity({ sessionId, isJoinedCook }));
        return;
      }
      const content = yield* getActivityContentState(process, !!isJoinedCook);
      if (!content) return;
      const recordedDataId = String(sessionId);
      const initialTemp = yield* select(recordedInternalTempSelector, { recordedDataId });
      yield* call(liveActivities.update, id, showProgress(content, process, initialTemp));
    } catch (error) {
      workerLog.error('A live activity was not updated:', error);
    }
  });
}
