import { call, delay, put, race, type SagaGenerator, select, spawn } from 'typed-redux-saga';
import { smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { HUB_REPORT_MS } from '@/base/catalogue/reportPace';
import { DAY_MS } from '@/base/time/days';
import { cancelTriggerNotification } from '@/devices/alerts/notices/cookNotices';
import { getActivityId } from '@/devices/cooks/liveActivity/getActivityId';
import { checkConnectivity } from '@/devices/protocol/connectivity';
import { waitForFront } from '@/platform/appState/waitForFront';
import { liveActivities } from '@/platform/liveActivities';
import { notifications } from '@/platform/notifications';
import { takePayload } from '@/state/access/outcome';
import { untoldAlertsSelector } from '@/state/bluetooth/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import type { SessionId } from '@/state/device/cookReports';
import { probeInternalTempSelector } from '@/state/device/probeSelectors';
import {
  allRecordedDataSelector,
  recordedDataSelector,
  recordedInternalTempSelector,
  uniqueDevicesSelector,
} from '@/state/device/selectors';
import type { RecordedDataEntry } from '@/state/device/types';
import { guidedSessionsSelector } from '@/state/guidedCooking/selectors';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
import { processActionCreators as actions } from '@/state/process/actions';
import { getCookSummary, hasRested, isDone, isKnownWhole, wasLeftDone } from '@/state/process/cookEnd';
import { listCooks } from '@/state/process/listCooks';
import {
  getCookingNotification,
  getInternalTemp,
  getRecordedDataParams,
  isOver,
} from '@/state/process/readAlertRules';
import {
  sessionDetailBySessionIdSelector,
  sessionDetailsSelector,
  uniqueProcessesInstructionsSelector,
  uniqueProcessesSelector,
  uniqueProcessSelector,
} from '@/state/process/selectors';
import type { ApplianceUpdate, CookProcess } from '@/state/process/types';
import { getCurrentCooks } from '@/state/process/whose';
import type { RootState } from '@/state/slices';
import { isLeftOnHeat } from './leftFood';
import { findGap } from './returns';

/** A recipe of this phone outlives its cook. One that is led elsewhere, or was ended without its appliance, is a cook like others. */
export const isLedHere = (process: CookProcess): boolean =>
  process.type === COOKING_CATEGORY.GUIDED_COOKING &&
  !!(isDocumentRecord(process) ? process.guidedId : process.recipeId);

const record = (sessionId: SessionId, data: RecordedDataEntry) =>
  put(deviceActionCreators.registerRecordedData({ id: String(sessionId), data }));

/** How hot the food was when its cook was first seen: one that comes back has that in its notes. */
function* readFirstTemp(sessionId: SessionId, { internal_temp, probe_address: probeAddress }: CookProcess) {
  const noted = yield* select(recordedInternalTempSelector, { recordedDataId: String(sessionId) });
  return noted || internal_temp || (yield* select(probeInternalTempSelector, { probeAddress }));
}

/** A person who cooks again with a probe is done with what it cooked before. */
export function* putAwaySummaries(sessionId: SessionId, probeAddress: string) {
  for (const [id, detail] of Object.entries(yield* select(sessionDetailsSelector))) {
    if (detail.subDeviceId === probeAddress && id !== String(sessionId)) {
      yield* put(actions.removeSessionDetail(id));
    }
  }
}

/** Whether a hub waits for food to get hot that it hasn't called yet: with a new target that goes back to the heat. */
function cooksOn(process: CookProcess): boolean {
  const { cooking_state_notifications: cookingStateNotifications, state_notification } = process;
  const notificationId = state_notification?.notification_id;
  const current = getCookingNotification({ notificationId, cookingStateNotifications });
  return !!current && getInternalTemp(current) !== undefined && !isOver(process, current);
}

/** Whether a hub has forgotten a called cook by itself: by its timer, or without power. Who has ended one knows where the food is. */
export function isForgottenByHub(
  { deviceId = '', timestamp = 0, state_notification }: CookProcess,
  now: number,
): boolean {
  const closesAt = timestamp + (state_notification?.remaining_time ?? 0) * 1000;
  return closesAt < now + HUB_REPORT_MS || !!findGap(deviceId, now, timestamp);
}

/**
 * People who come from the table have to find that their food is done, also when the hub has forgotten it by then. While it hasn't,
 * called food may still be on the heat.
 */
export function* keepSummaryAtEnd(sessionId: SessionId, isForgotten = false) {
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!process?.probe_address) return;
  // While a recipe cooks, its page says how far it is.
  if (process.type === COOKING_CATEGORY.GUIDED_COOKING && !isForgotten) return;
  const isKept = !!(yield* select(sessionDetailBySessionIdSelector, { sessionId }))?.showCookSummary;
  if (isKept && cooksOn(process)) {
    const session = { showCookSummary: false, internalTemp: undefined };
    yield* put(actions.updateSessionDetail({ sessionId, session }));
  }
  if (isKept) return;
  const now = Date.now();
  const hasEnded = isForgotten ? isKnownWhole(process) && wasLeftDone(process) : isDone(process);
  if (!hasEnded && !hasRested(process, now)) return;
  const { remove_temp: removeTemp, resting_time: restingMinutes } =
    (yield* select(recordedDataSelector, { recordedDataId: String(sessionId) })) ?? {};
  const facts = { process, probeAddress: process.probe_address, removeTemp, restingMinutes, now };
  const isOnHeat = isForgotten && isForgottenByHub(process, now) && (yield* select(isLeftOnHeat, process));
  yield* put(
    actions.updateSessionDetail({
      sessionId,
      session: { ...getCookSummary(facts), ...(isOnHeat && { isOnHeat }) },
    }),
  );
}

function* recordHubCook(sessionId: SessionId, process: CookProcess) {
  const { deviceId, probe_address, createdAt } = process;
  const data = { ...getRecordedDataParams(process), internal_temp: yield* readFirstTemp(sessionId, process) };
  // The phone may have been put away since it has begun the cook.
  const known = yield* select(recordedDataSelector, { recordedDataId: String(sessionId) });
  const connectivityType =
    known?.connectivityType ?? (deviceId ? yield* checkConnectivity({ deviceId }) : undefined);
  yield* record(sessionId, connectivityType ? { ...data, connectivityType } : data);
  if (probe_address) yield* putAwaySummaries(sessionId, probe_address);
  // A cook that comes back began when it was first seen.
  const detail = yield* select(sessionDetailBySessionIdSelector, { sessionId });
  if (detail?.createdAt) return;
  const session = { ...detail, createdAt: new Date(createdAt ?? Date.now()).toISOString() };
  yield* put(actions.addSessionDetail({ sessionId, session }));
}

export function* startProcess({ payload }: ReturnType<typeof actions.startProcess>) {
  const sessionId = payload.sessionId ?? payload.data?.state.session_id;
  if (!sessionId) return;
  const process = { ...payload, createdAt: payload.createdAt ?? Date.now() };
  yield* put(actions.startProcessSuccess({ sessionId, processObj: process }));

  const { model_number: model = '', cookingSessions } = process;
  const ovenProbe = cookingSessions?.[0]?.settings?.probe?.probe_address;
  if (smartToafTypes.includes(model) && ovenProbe) {
    yield* record(sessionId, {
      internal_temp: yield* readFirstTemp(sessionId, { probe_address: ovenProbe }),
    });
  }
  if (thermometerTypes.includes(model)) yield* recordHubCook(sessionId, process);
}

/** What is shown of a cook, and the reminder of its next step, which is still to come. */
async function clearNotificationsOf(sessionId: string) {
  const displayed = await notifications.getDisplayed();
  const ids = displayed.filter(({ data }) => data?.groupId === sessionId).map(({ id }) => id);
  if (ids.length > 0) {
    await notifications.cancelDisplayed(ids);
    await notifications.setBadgeCount((await notifications.getDisplayed()).length);
  }
  await cancelTriggerNotification(sessionId);
}

/** Forgets what was noted down about a cook that somebody has ended. */
export function* forgetNotes(sessionId: SessionId) {
  yield* put(actions.deleteProcessInstructions(sessionId));
  yield* put(deviceActionCreators.deregisterAllRecordedDataById({ id: String(sessionId) }));
}

/** Until somebody opens the app and reads what has become of a cook, its reminders call them to the food. */
function* clearOnceSeen(sessionId: SessionId, clear: typeof clearNotificationsOf) {
  yield* call(waitForFront);
  const isBack = !!(yield* select(uniqueProcessSelector, { processId: sessionId }));
  if (!isBack) yield* call(clear, String(sessionId));
}

export function* removeProcess({ payload }: ReturnType<typeof actions.removeProcess>) {
  const { sessionId, userIntended = false, isAwaited, isAlarming, isDone } = payload;
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  const hasSummary = !!(yield* select(sessionDetailBySessionIdSelector, { sessionId }))?.showCookSummary;
  yield* put(actions.removeProcessSuccess({ sessionId, userIntended }));
  if (userIntended && !isAwaited) yield* forgetNotes(sessionId);
  // The hub forgets its cook a few minutes after the food is done, and nobody may have looked at the phone by then.
  const isUnread = !userIntended && (hasSummary || isDone);
  const clear = isUnread ? cancelTriggerNotification : clearNotificationsOf;
  if (isAlarming) yield* spawn(clearOnceSeen, sessionId, clear);
  else yield* call(clear, String(sessionId));
  const activityId = getActivityId(sessionId, process);
  if (activityId) yield* call(liveActivities.end, activityId);
}

/** For so long an appliance may still tell of a cook that is over: by its other link, or as it has only now been told to end it. */
const ECHO_MS = 10_000;

/** It goes on after all: what becomes of it now, this phone has not asked for. */
export function* forgetCancel(report: ApplianceUpdate): SagaGenerator<void> {
  for (const sessionId of listCooks(report) ?? []) {
    const { cancelledAt } = (yield* select(uniqueProcessSelector, { processId: sessionId })) ?? {};
    if (!cancelledAt || Date.now() - cancelledAt < ECHO_MS) continue;
    yield* put(actions.updateUniqueProcess({ sessionId, process: { cancelledAt: undefined } }));
  }
}

/**
 * A recipe's cooks have one id. A person who has ended one of them here must see the next, which somebody sends from another
 * phone: the oven heats again.
 */
export function* seeNextCook({ payload }: ReturnType<typeof actions.removeProcess>): SagaGenerator<void> {
  const sessionId = String(payload.sessionId);
  const { deviceId } = (yield* select(uniqueProcessSelector, { processId: sessionId })) ?? {};
  if (!payload.userIntended || !deviceId) return;
  const { isOver } = yield* race({
    isOver: call(function* () {
      yield* takePayload(
        actions.notify,
        (report) => report.deviceId === deviceId && listCooks(report)?.includes(sessionId) === false,
      );
      yield* delay(ECHO_MS);
      return true;
    }),
    isEndedAgain: takePayload(actions.removeProcess, (again) => String(again.sessionId) === sessionId),
  });
  if (isOver) yield* put(actions.forgetDeletedProcess(sessionId));
}

/**
 * Forgets the cooks of an appliance that leaves. Those that go on without this phone come back with it, and what its probes have
 * done doesn't. A recipe's record is the recipe's own, and stays until somebody ends that.
 */
export function* clearAllProcessesByDeviceId(deviceId: string, probeAddresses: readonly string[]) {
  for (const address of probeAddresses) yield* putAwaySummaries('', address);
  const processes = yield* select(uniqueProcessesSelector);
  for (const [sessionId, process] of Object.entries(processes)) {
    if (process.deviceId !== deviceId) continue;
    const ended = { inSession: false, applianceSession: undefined, cookingSessions: undefined };
    yield* put(
      process.guidedId
        ? actions.updateUniqueProcess({ sessionId, process: ended })
        : actions.removeProcess({ sessionId }),
    );
  }
}

export function* clearFinishedProcessesInstructions() {
  const processes = yield* select(uniqueProcessesSelector);
  for (const sessionId of Object.keys(yield* select(uniqueProcessesInstructionsSelector))) {
    if (!processes[sessionId]) yield* put(actions.deleteProcessInstructions(sessionId));
  }
}

/**
 * Cooks of which something is still to come: they run, wait for somebody to press Start, belong to a recipe, tell on their card that the
 * food is done, or have an alert that nobody was told of yet.
 */
function listPresentCooks(state: RootState): Set<string> {
  const processes = Object.entries(uniqueProcessesSelector(state));
  const summaries = Object.entries(sessionDetailsSelector(state)).filter(
    ([, detail]) => detail.showCookSummary,
  );
  return new Set([
    ...processes.flatMap(([id, { sessionId, guidedId }]) => [id, String(sessionId), String(guidedId)]),
    ...summaries.map(([id]) => id),
    ...untoldAlertsSelector(state).map(({ sessionId }) => sessionId),
    ...Object.keys(guidedSessionsSelector(state)),
    ...Object.keys(uniqueDevicesSelector(state)).flatMap((deviceId) => getCurrentCooks(state, { deviceId })),
  ]);
}

/** What was noted down about a cook outlives its end, as open pages still show it; at the next start nobody does. */
export function* forgetPastCooks() {
  const present = yield* select(listPresentCooks);
  const details = yield* select(sessionDetailsSelector);
  const now = Date.now();
  // What was sent shortly before the app was closed may cook without having been heard of, and what somebody has ended in vain comes back.
  const isYoung = (id: string, sentAt: number | undefined) =>
    now - (sentAt ?? Date.parse(details[id]?.createdAt ?? '')) <= DAY_MS;
  const ids = Object.entries(yield* select(allRecordedDataSelector))
    .filter(([id, { sentAt }]) => !present.has(id) && !isYoung(id, sentAt))
    .map(([id]) => id);
  if (ids.length > 0) yield* put(deviceActionCreators.deregisterRecordedDataOfCooks({ ids }));
}
